/*
 * Keeps a chest locked while its guards stand. The component registers as a validator on the
 * chest, so an attempt to open it comes to `Validate`, which wakes dormant guards or tells the
 * hero to fight. A hit on one guard wakes the rest, and each death leads to `OnGuardSlain`, which
 * acts once `AllDown` holds. The lock isn't stored: `IsLocked` works it out from the guards and
 * the chest on each call.
 */
#include "game/dungeons/echoes/statues/echoes_treasury.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/echoes/statues/echoes_plinth_statue.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesTreasury);

// Missing guards count as down, so a treasury with an empty list is unlocked from the start.
bool EchoesTreasury::AllDown() const {
  return std::ranges::all_of(_guards, [](const auto& guard) { return !guard || guard->IsDown(); });
}

bool EchoesTreasury::AnyDormant() const {
  return std::ranges::any_of(_guards,
                             [](const auto& guard) { return guard && guard->State() == PlinthState::Dormant; });
}

bool EchoesTreasury::IsLocked() const { return !AllDown() && !(_chest && _chest->IsEmptied()); }

void EchoesTreasury::Initialize(const PlacedDungeonBlock&) {
  for (const auto& guard : _guards) guard->Managed = true;
  LockChest().Detach();
}

void EchoesTreasury::OnCreated() {
  for (const auto& guard : _guards) {
    guard->HeroHit.Add(this, [this](EchoesPlinthStatue&) { WakeAll(); });
    guard->Slain.Add(this, [this](EchoesPlinthStatue&) { OnGuardSlain(); });
  }
}

Task<> EchoesTreasury::LockChest() {
  // The validator is added after this wait, when the spawner is asked for its chest.
  co_await RoomAwakes(*this);
  if (const auto chest = _chest ? _chest->Chest() : nullptr) chest->InteractionValidators().Add(this);
  ShowSeals();
}

Task<GatesValidationState> EchoesTreasury::Validate(Ref<PlayerInteractor>) {
  if (!IsLocked()) co_return GatesValidationState::Unlocked;
  SoundManager::PlaySfx(std::string("sfx-locked"), Tf().Position()).Detach();
  if (AnyDormant())
    WakeAll();
  else
    TellHero("Defeat Nearby Enemies First");
  co_return GatesValidationState::Locking;
}

void EchoesTreasury::WakeAll() {
  // Hits on guards that are already awake come here too, and this keeps the message from showing
  // again.
  if (!AnyDormant()) return;
  for (const auto& guard : _guards)
    if (guard) guard->Wake();
  TellHero("Dungeon Treasury Wake");
}

void EchoesTreasury::OnGuardSlain() {
  // With three guards, the first two deaths end here. An emptied chest also ends it, so nothing is
  // announced for it.
  if (!AllDown() || (_chest && _chest->IsEmptied())) return;
  ShowSeals();
  if (const auto chest = _chest ? _chest->Chest() : nullptr)
    SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), chest->Tf().Position()).Detach();
  Updated.RaiseLogged();
  TellHero("Dungeon Treasury Open");
}

void EchoesTreasury::ShowSeals() const {
  for (const auto& seal : _seals)
    if (seal) seal->SetActive(IsLocked());
}

void EchoesTreasury::Describe(Fields& f) {
  f("chest", _chest);
  f("guards", _guards);
  f("seals", _seals);
}
