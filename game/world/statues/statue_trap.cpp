#include "game/world/statues/statue_trap.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/world/statues/movable_statue_locker.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

REGISTER_TYPE(StatueTrap);
REGISTER_TYPE(StatueRotationTrapRandomizer);

void StatueTrap::OnCreated() {
  _statue->Locked.Add(this, [this] { Guarded(this, [this] { OnLocked(); }); });
}

void StatueTrap::OnLocked() {
  if (!IsEnabled) return;
  SoundManager::PlaySfx(_statue->Tf().Position(), _sfx);
  for (auto object : _deactivate) object->SetActive(false);
  for (auto object : _activate) object->SetActive(true);
  for (auto body : _setDynamic) body->SetKinematic(false);
  PitChanged.Raise(true);
}

void StatueTrap::Describe(Fields& f) {
  f("fx", _fx, Fill::Required);
  f("rotateLock", _rotateLock, Fill::Child);
  f("statue", _statue, Fill::Child);
  f("setDynamic", _setDynamic);
  f("deactivate", _deactivate);
  f("activate", _activate);
  f("sfx", _sfx);
}

// Keep the order of the random draws: a block that the player knows must stay as it was.
void StatueRotationTrapRandomizer::Initialize(const PlacedDungeonBlock& block) {
  if (!HasEnough()) return;
  SplitMix64 rolls = DungeonRolls::Stream(block.BlockGuid, Object().Name, "statue-trap");
  const Ref<StatueTrap> live = _traps[size_t(rolls.NextInt(int(_traps.size())))];
  Arm(*live, rolls);

  for (auto model : _sourceStatues) model->SetRotation(Quat::Euler(0, 90.f * float(rolls.NextInt(4)), 0));
  const auto models = rolls.OrderBy(_sourceStatues);
  auto model = models.begin();
  for (auto trap : _traps)
    if (trap != live) Disarm(*trap, **model++, rolls);
}

// The statue starts between two quarter turns. Turning it to either of them triggers the trap.
void StatueRotationTrapRandomizer::Arm(StatueTrap& trap, SplitMix64& rolls) {
  trap.IsEnabled = true;
  trap.StatueLocker().AutoLock = true;
  RotateStatueGatesLock& lock = trap.RotateLock();
  lock.SetGates(nullptr);
  lock.UnlockOnAnyImpact = true;
  const int quarters = rolls.NextInt(4);
  lock.Forward().SetLocalRotation(Quat::Euler(0, float(90 * quarters - (25 + 40 * rolls.NextDouble())), 0));
}

void StatueRotationTrapRandomizer::Disarm(StatueTrap& trap, const Transform& model, SplitMix64& rolls) {
  trap.IsEnabled = false;
  trap.StatueLocker().AutoLock = false;
  trap.Fx().SetActive(false);
  RotateStatueGatesLock& lock = trap.RotateLock();
  lock.UnlockOnAnyImpact = false;
  lock.ClickOnlyAtSpot();
  lock.Forward().SetLocalRotation(Quat::Euler(0, float(360 * rolls.NextDouble()), 0));
  lock.LookAt().SetLocalPosition(model.LocalRotation() * Vec3::Forward);

  Transform& copy = Clone(model.Object(), Place::Under(trap.Fx().Tf())).Tf();
  copy.SetLocalPose({}, {});
  copy.SetLocalScale(Vec3::One);
  copy.SetParent(trap.Fx().Tf().Parent());
}

void StatueRotationTrapRandomizer::Describe(Fields& f) {
  f("traps", _traps, Fill::Child);
  f("sourceStatues", _sourceStatues);
}

void StatueRotationTrapRandomizer::Validate(Checker& check) const {
  check.Expect(HasEnough(), "needs a trap, and a model statue for each further one");
}
