#include "game/enemies/controller/combo_attack.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/combat/weapons/melee_weapon.hpp"

namespace {
constexpr float GroundHitShake = 3;
constexpr float Hurt = 0.6f, BadlyHurt = 0.4f;  // shares of its health
}  // namespace

void HeavyArms::Describe(Fields& f) {
  f("attackers", Attackers);
  f("weapon", Weapon, Fill::Child);
  f("cameraShaker", CameraShaker, Fill::Self);
  f("groundHitParticles", GroundHitParticles);
  f("attackRate", AttackRate);
  f("minAttackCooldown", MinAttackCooldown);
}

void HeavyArms::TakeUp(SceneObject& giant) const { Weapon->Initialize(Weapon->Data(), giant, nullptr); }

float HeavyArms::NextPause() { return std::max(AttackRate.GetRandom(), std::exchange(MinAttackCooldown, 0.f)); }

bool HeavyArms::ShakeGround(const AnimationEvent& blow) const {
  CameraShaker->Fire(GroundHitShake);
  const std::string name = std::to_string(blow.Integer);
  const auto dust = std::ranges::find_if(GroundHitParticles, [&](auto one) { return one->Object().Name == name; });
  if (dust == GroundHitParticles.end()) return false;
  (*dust)->Play();
  return true;
}

void EnemyController::ComboAttack::Enter(StateBase* lastState) {
  MeleeAttack::Enter(lastState);
  ++_visit;
  _isStriking = _exit = false;
}

StateBase* EnemyController::ComboAttack::Act() {
  if (_exit) return To<EnemyController::State_Battle>();
  if (!_isStriking) Choose();
  return this;
}

int EnemyController::ComboAttack::LengthWhenHurt(int most) const {
  const float health = Ai()._health->NormalizedValue();
  const int least = health < BadlyHurt ? 3 : health < Hurt ? 2 : 1;
  return std::min(most, std::max(least, Random::Int(0, most) + 1));
}

// A giant that loses its target leaves this state, but the chain of blows may go on.
Task<> EnemyController::ComboAttack::Play(Combo combo) {
  _isStriking = true;
  Finally done{[this, visit = _visit] { _exit |= visit == _visit; }};
  const int most = int(combo.Blows.size()), count = Length(most);
  if (count == most) _arms.MinAttackCooldown = _arms.AttackRate.MaxValue;
  for (int i = 0; i < count; ++i) {
    const AnimationData request{.Animation = combo.Blows[size_t(i)],
                                .LockLayer = true,
                                .CrossFade = i == 0 ? SlowFade : combo.NextFade,
                                .ExitFixedTimeOffset = OverlapAfter(combo, i, count)};
    const Ptr<ITransitionResult> blow = Strike(request, combo.Throws, TurnSeconds());
    if (!blow) co_return;
    OnBlow(i);
    if (!co_await blow->ExitSuccess()) co_return;
  }
}

Task<> EnemyController::ComboAttack::Play(Name animation, Tag throws, float turnSeconds) {
  const int visit = _visit;
  const Ptr<ITransitionResult> blow =
      Strike({.Animation = animation, .LockLayer = true, .CrossFade = 0}, throws, turnSeconds);
  if (!blow) co_return;
  _isStriking = true;
  OnBlow(0);
  co_await blow->ExitSuccess();
  _exit |= visit == _visit;
}

Ptr<ITransitionResult> EnemyController::ComboAttack::Strike(const AnimationData& request, Tag throws,
                                                            float turnSeconds) {
  const Ptr<ITransitionResult> blow = Attack(request, turnSeconds);
  if (!blow) return nullptr;
  _struck.clear();
  const AnimationTags tags = throws == Tag::None ? AnimationTags() : AnimationTags{request.Animation, throws};
  blow->SubscribeForEvent("attack", _arms.Weapon.Get(), &StartSwing);
  blow->SubscribeForEvent(_hitEvent, this, [this, tags](const AnimationEvent& event) { Hit(event.Integer, tags); });
  return blow;
}

// The weapon and the volume both deal their damage.
void EnemyController::ComboAttack::Hit(int id, const AnimationTags& tags) {
  for (const Ref<MeleeAttacker> attacker : _arms.Attackers) {
    if (!attacker || attacker->AttackerId() != id) continue;
    auto byBoth = [&](MeleeAttacker::Colliders found) {
      const bool hasCut = _arms.Weapon->HitColliders(found, WeaponData::AttackType::Light, nullptr, {tags});
      return attacker->DefaultHitDelegate(found, &_struck) || hasCut;
    };
    attacker->HitColliders({.HitDelegate = byBoth, .CustomData = tags});
  }
}

StateBase* EnemyController::ComboBattle::Fight(float distance) {
  if (distance < Ai()._attackRange && IsAttackDue()) return To<EnemyController::State_Attack>();
  if (distance >= Ai()._attackRange && IsTooFar(distance)) return To<State_Chase>();
  return Stay("Idle", 1);
}
