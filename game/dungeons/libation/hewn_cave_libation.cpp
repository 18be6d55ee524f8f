/*
 * Connects the rite, which knows the basins that are full, with the things in the room. Arrange
 * gives each basin in use its index, the basin passes that index to TryPour, and PourAsync shows
 * the result: the jar returns to the spring, the basin fills, and either enemies rise or the
 * puzzle opens.
 */
#include "game/dungeons/libation/hewn_cave_libation.hpp"

#include "engine/data/checker.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/libation/hewn_cave_basin.hpp"
#include "game/dungeons/libation/hewn_cave_hydria.hpp"
#include "game/dungeons/water/hewn_cave_rising_spot.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(HewnCaveLibation);
DEBUG_COMMAND(&HewnCaveLibation::NextBasin, {.Description = "Which basin of a dungeon's libation is still empty"});

void HewnCaveLibation::Arrange() {
  for (int i = 0; const auto& basin : _basins) {
    // A basin's place in _basins is also its index in the rite. Those beyond the rite's number are
    // hidden and stay unbound.
    const bool isThere = i < Puzzle().Basins();
    basin->Object().SetActive(isThere);
    if (isThere) basin->Bind(*this, i, Puzzle().IsFilled(i));
    ++i;
  }
  if (_relief) _relief->SetActive(Puzzle().IsSolved());
  if (!_hydria) return;
  // The jar's parent at this moment becomes its home, so this has to happen before the hero picks
  // it up.
  _hydria->Bind(*_hydria->Tf().Parent(), _spring);
  _hydria->Spilled.Add(this, &HewnCaveLibation::OnSpilled);
}

void HewnCaveLibation::OnSpilled() {
  if (HasTask()) TellHero("Dungeon Libation Spilled");
}

bool HewnCaveLibation::CanPour(int basin) const {
  return HasTask() && basin >= 0 && basin < Puzzle().Basins() && !Puzzle().IsFilled(basin);
}

void HewnCaveLibation::TryPour(int basin, PlayerInteractor& interactor) {
  if (!CanPour(basin)) return;
  if (!_hydria || !_hydria->IsCarried()) {
    TellHero("Dungeon Libation Dry");
    return;
  }
  // The rite counts the pour before anything is shown, so CanPour refuses this basin during the
  // animation and it can't be filled twice.
  if (Puzzle().Pour(basin)) PourAsync(basin, &interactor).Detach();
}

Task<> HewnCaveLibation::PourAsync(int index, Ref<PlayerInteractor> interactor) {
  constexpr double refillSeconds = 3;
  const Ref<HewnCaveBasin> basin = _basins[size_t(index)];
  const Ref<Player> hero = &interactor->Player();
  hero->Mover().RotateToTarget(&basin->Tf());
  co_await _hydria->PutDown(hero);
  // The room may have been destroyed while the hero put the jar down; its members mustn't be used
  // then.
  if (!Alive()) co_return;
  _hydria->ReturnToSpring(refillSeconds).Detach();
  basin->Show(true, true);
  SoundManager::PlaySfx(basin->Tf().Position(), _pourSfx);
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  if (Puzzle().IsSolved())
    Open();
  else
    CallRisers();
}

void HewnCaveLibation::CallRisers() {
  TellHero(Progress("Dungeon Libation Poured"));
  if (_risers.empty()) return;
  // This pour is counted already, hence the minus one. With three risers, the first pour wakes
  // riser 0, the third riser 2, and a fourth riser 0 again.
  _risers[size_t(Puzzle().Filled() - 1) % _risers.size()]->RiseNow(Puzzle().RisersPerPour());
}

void HewnCaveLibation::Open() {
  if (_relief) _relief->SetActive(true);
  TellHero("Dungeon Libation Open");
  Updated.RaiseLogged();
}

// Asks CanPour, so the result is also empty while HasTask is false.
std::string HewnCaveLibation::NextBasin() const {
  for (int i = 0; i < int(_basins.size()); ++i)
    if (CanPour(i)) return _basins[size_t(i)]->Object().Name;
  return "";
}

// Checks the number for the deepest floor, since a rite that asks for more basins than the room
// has could never be finished.
void HewnCaveLibation::Validate(Checker& check) const {
  constexpr int deepest = 8;
  check.Expect(int(_basins.size()) >= HewnCaveLibationRite::BasinsFor(deepest),
               "needs four basins for its lower floors");
  check.Expect(bool(_hydria), "can't be done without a hydria");
}

void HewnCaveLibation::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("hydria", _hydria);
  f("spring", _spring);
  f("basins", _basins, Fill::Child);
  f("risers", _risers);
  f("relief", _relief);
  f("pourSfx", _pourSfx);
}
