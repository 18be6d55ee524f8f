/*
 * Connects the altars in the scene with the rite that holds the puzzle's state. `Arrange` shows
 * that state and binds the altars in use. An altar then calls `TryOffer`, the rite judges the
 * offering, and `Light` plays the effects and announces the solution once the last altar burns.
 */
#include "game/dungeons/lustration/hewn_cave_lustration.hpp"

#include "engine/data/checker.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/lustration/hewn_cave_lustral_altar.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(HewnCaveLustration);
DEBUG_COMMAND(&HewnCaveLustration::NextAltar, {.Description = "Which altar of a dungeon's washing is still dark"});

HewnCaveLustrationRite HewnCaveLustration::Roll(const Guid& block, std::string_view key, int floor) const {
  return HewnCaveLustrationRite::Roll(block, key, floor);
}

void HewnCaveLustration::Arrange() {
  for (int i = 0; const auto& altar : _altars) {
    const bool isThere = Puzzle().IsActive(i);
    altar->Object().SetActive(isThere);
    if (isThere) altar->Bind(*this, i, Puzzle().IsLit(i));
    // Counts unused altars too, because the index is also the rite's spot number.
    ++i;
  }
  // Brings the relief in line with the rite without sound or message, unlike `Light`.
  if (_relief) _relief->SetActive(Puzzle().IsSolved());
}

bool HewnCaveLustration::CanOffer(int altar) const {
  return HasTask() && Puzzle().IsActive(altar) && !Puzzle().IsLit(altar);
}

void HewnCaveLustration::TryOffer(int altar, PlayerInteractor& interactor) {
  using Result = HewnCaveLustrationRite::Result;
  Player& hero = interactor.Player();
  hero.Mover().RotateToTarget(&_altars[size_t(altar)]->Tf());
  // The rite changes its state here, before anything is shown. A dry hero gets a refusal, `Lit`
  // and `Open` both light the altar, and other results do nothing more.
  const Result result = Puzzle().Offer(altar, hero.Implementation(IWet{}).IsActive());
  if (result == Result::Dry) Refuse({"Master", "Dungeon Lustration Dry"}, Tf().Position());
  if (result == Result::Lit || result == Result::Open) Light(altar);
}

std::string HewnCaveLustration::NextAltar() const {
  // Goes by list order, not distance. Without a task `CanOffer` is false for all altars, so the
  // result is empty.
  for (int i = 0; i < int(_altars.size()); ++i)
    if (CanOffer(i)) return _altars[size_t(i)]->Object().Name;
  return "";
}

void HewnCaveLustration::Light(int index) {
  HewnCaveLustralAltar& altar = *_altars[size_t(index)];
  altar.Kindle();
  SoundManager::PlaySfx(altar.Tf().Position(), _offerSfx);
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  // The offering is already recorded, so this is true for the very altar that completes the rite,
  // and the progress text counts the new one.
  const bool isOpen = Puzzle().IsSolved();
  TellHero(isOpen ? LocString("Master", "Dungeon Lustration Open") : Progress("Dungeon Lustration Lit"));
  if (!isOpen) return;
  if (_relief) _relief->SetActive(true);
  // Raised only on solving, after the relief is shown, so listeners find the puzzle solved.
  Updated.RaiseLogged();
}

void HewnCaveLustration::Validate(Checker& check) const {
  check.Expect(int(_altars.size()) == HewnCaveLustrationRite::Spots, "needs an altar for each of its five spots");
}

void HewnCaveLustration::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("altars", _altars, Fill::Child);
  f("relief", _relief);
  f("offerSfx", _offerSfx);
}
