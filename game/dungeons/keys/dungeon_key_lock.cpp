/*
 * Makes gates ask for one of the stage's keys. Initialize gives the lock its id, follows
 * DungeonKeys to show or hide the look, and joins the gates' validators once the room awakes. When
 * the hero tries the gates, Validate leaves the decision to DungeonKeys and turns the answer into
 * a refusal, a spent key or a plain pass.
 */
#include "game/dungeons/keys/dungeon_key_lock.hpp"

#include <fmt/format.h>

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(DungeonKeyLock);

void DungeonKeyLock::Initialize(const PlacedDungeonBlock& block) {
  if (!_gates) return;
  // Block and order together form the id, so order 1 ends in ":gate1". Locks of one block need
  // different orders, or they would share their state. RememberOpening and ShowLook already read
  // the id.
  _lockId = fmt::format("{}:gate{}", block.BlockGuid.ToDigits(), _order);
  if (!_gates->IsPersistent()) RememberOpening();
  ShowLook();
  DungeonKeys::Changed.Add(this, &DungeonKeyLock::ShowLook);
  Attach().Detach();
}

void DungeonKeyLock::ShowLook() { _look->SetActive(State() == GatesValidationState::Locking); }

// For gates that don't save their state: once opened, they stand open until the run ends, even if the room is reloaded.
void DungeonKeyLock::RememberOpening() {
  auto& isOpened = _gates->State().State;
  // Restored before the handler is added, so that restoring isn't reported as a new opening.
  isOpened = DungeonKeys::IsOpened(_lockId);
  isOpened.ValueChanged.Add(this, [this](const auto& change) {
    if (change.NewValue) DungeonKeys::MarkOpened(_lockId);
  });
}

Task<> DungeonKeyLock::Attach() {
  co_await RoomAwakes(*this);
  _gates->InteractionValidators().Add(this);
}

GatesValidationState DungeonKeyLock::State() const {
  return DungeonKeys::NeedsKey(_lockId, _order) ? GatesValidationState::Locking : GatesValidationState::Unlocked;
}

Task<GatesValidationState> DungeonKeyLock::Validate(Ref<PlayerInteractor>) {
  const KeyDoorAnswer answer = DungeonKeys::TryPass(_lockId, _order);
  if (answer == KeyDoorAnswer::NeedKey) {
    Refuse({"Master", "Dungeon Key Needed", DungeonKeys::Found(), DungeonKeys::Required()}, Tf().Position());
    co_return GatesValidationState::Locking;
  }
  if (answer == KeyDoorAnswer::SpendKey) {
    SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
    Updated.RaiseLogged();
  }
  co_return GatesValidationState::Unlocked;
}

void DungeonKeyLock::Describe(Fields& f) {
  f("gates", _gates);
  f("order", _order);
  f("look", _look, Fill::Required);
}
