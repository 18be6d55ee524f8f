/*
 * Handles the hero's use of a dungeon's entrance: the door's lock chooses between three refusals
 * and the dungeon's window. On creation the door hands itself to its locker, if it has one, which
 * calls Unlock once the guards are beaten. Unlocking writes to the current character's progress,
 * so it counts for that hero.
 */
#include "game/dungeons/door/dungeon_interactable.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/app/streaming/content_pack_gates.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/door/dungeon_door_locker.hpp"
#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/dungeons/quests/dungeon_quests.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(DungeonInteractable);

Ref<DungeonSettings> DungeonInteractable::Dungeon() const { return _dungeon; }
// Without an anchor of its own, the door's transform serves.
const Transform& DungeonInteractable::ReturnAnchor() const { return _returnAnchor ? *_returnAnchor : Tf(); }
bool DungeonInteractable::IsUnlocked() const { return !IsGuarded() || DungeonDoors::IsGuardBeaten(_dungeon); }

void DungeonInteractable::OnCreated() {
  // For a door that is already unlocked, the locker answers by deactivating its own object.
  if (_locker) _locker->Initialize(*this);
}

void DungeonInteractable::OnFirstFrame() {  // by now the particles below it play, and can be stopped
  if (IsUnlocked()) HideLockedVfx();
}

void DungeonInteractable::Unlock() {
  HideLockedVfx();
  Facade::Storage->CurrentCharacterStorage().Progress.Dungeons[_dungeon->Guid.ToString()].DoorUnlocked = true;
  SetCanInteract(true);
}

void DungeonInteractable::HideLockedVfx() {
  // Both unlocking and the first frame come through here, and a door may have no such effect.
  if (!_lockedDoorVfx) return;
  _lockedDoorVfx->Stop();
  _lockedDoorVfx->Clear();
}

Task<> DungeonInteractable::Use(Ref<Player>) {
  // The returned task lasts as long as the refusal's pauses, or until the window closes.
  switch (DungeonDoors::LockOf(_dungeon, IsGuarded())) {
    case DungeonDoorLock::Guarded: return RefuseGuarded();
    case DungeonDoorLock::NoKey: return RefuseWithoutKey();
    case DungeonDoorLock::DungeonsOff: return RefuseForNow();
    case DungeonDoorLock::None: break;
  }
  return Enter();
}

Task<> DungeonInteractable::RefuseGuarded() {
  Facade::Popup->ShowError(LocString("Master", "Defeat Nearby Enemies First"));
  SoundManager::PlaySfx(std::string("sfx-locked"), Tf().Position()).Detach();
  co_await Wait::Seconds(2, this);
}

Task<> DungeonInteractable::RefuseWithoutKey() {
  Refuse(LocString("Master", "Need a Key"), Tf().Position());
  // The quests hear of the locked door 1.5 s after the refusal; with the last 0.5 s the pause is 2
  // s, as at a guarded door.
  co_await Wait::Seconds(1.5, this);
  DungeonQuests::DoorLocked(_dungeon);
  co_await Wait::Seconds(0.5, this);
}

Task<> DungeonInteractable::RefuseForNow() {
  Refuse(LocString("Master", "Work in Progress"), Tf().Position());
  co_await Wait::Seconds(1, this);
}

Task<> DungeonInteractable::Enter() {
  // A failed gate ends the use here, before a window is made.
  if (!co_await ContentPackGates::DungeonAsync(_dungeon)) co_return;
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Dungeon>);
  window->Initialize(_dungeon);
  window->Open();
  co_await window->WaitForClosed();
}

void DungeonInteractable::Describe(Fields& f) {
  f("dungeon", _dungeon, Fill::Required);
  f("locker", _locker);
  f("lockedDoorVfx", _lockedDoorVfx);
  f("returnAnchor", _returnAnchor);
}
