#include "game/enemies/bosses/orniskra/orniskra_states.hpp"

#include "game/core/random_picks.hpp"
#include "game/enemies/controller/tools/strikes.hpp"

namespace {
constexpr Name BirdIdles[]{"Idle", "Idle", "Idle 2", "Idle Break"};
constexpr Name BirdStrafes[]{"Strafe Right", "Strafe Left", "Walk", "Walk Forward", "Walk Backward", "Dodge"};
constexpr Name Pecks[]{"Attack 1", "Attack 2", "Attack 3"};
constexpr float HalfDead = 0.5f;  // below this share of its health it also attacks from the air
constexpr float FlightPause = 20, ShortFlightPause = 10;

bool Happens(float chance) { return Random::Value() < chance; }
}  // namespace

OrniskraAI::State_IdleStay::State_IdleStay() : EnemyController::State_IdleStay(BirdIdles) {}

StateBase* OrniskraAI::State_Chase::Engage() {
  const float distance = DistanceToTarget(), reach = Ai()._attackRange;
  if (Ai()._health->NormalizedValue() < HalfDead && Happens(0.01f) && distance < 2 * reach &&
      _flyAttackTimer.IsFired(FlightPause))
    return To<State_FlyAttack>();
  return distance < reach && !IsWalledOff() ? To<State_Battle>() : nullptr;
}

void OrniskraAI::State_Battle::Enter(StateBase*) {
  constexpr RangedFloat AttackPause{0, 7};
  _nextAnimationTime = -1;
  _animation = RandomItem(BirdStrafes);
  _nextAttackTime = AttackPause.GetRandom();
}

void OrniskraAI::State_Battle::Exit(StateBase*) { Ai()._animator->Play("None", 1); }

StateBase* OrniskraAI::State_Battle::Update() {
  if (!HasValidTarget()) return To<State_Alert>();
  HeadForTarget();
  const float distance = DistanceToTarget(), haste = Ai()._isInRageMode ? 0.5f : 1;
  if (distance < Ai()._attackRange && MayAttack() && _shieldedAttackTimer.IsFired(_nextAttackTime * haste))
    return To<State_Attack>();
  if (distance > Ai()._attackRange + Ai()._attackRangeWidth || IsWalledOff()) return To<State_Chase>();
  return RisesNow() ? To<State_FlyAttack>() : Stay(_animation);
}

// Each time it changes its gait it has another chance to rise, for which a shorter pause is enough.
bool OrniskraAI::State_Battle::RisesNow() {
  const bool isHalfDead = Ai()._health->NormalizedValue() < HalfDead;
  if (isHalfDead && Happens(0.05f) && _flyAttackTimer.IsFired(FlightPause)) return true;
  if (!_nextAnimationTimer.IsFired(_nextAnimationTime)) return false;
  if (isHalfDead && Happens(0.2f) && _flyAttackTimer.IsFired(ShortFlightPause)) return true;
  _nextAnimationTime = float(Random::Int(3, 6));
  _animation = RandomItem(BirdStrafes);
  return false;
}

StateBase* OrniskraAI::State_Attack::Act() {
  const auto blow = HasTried() ? nullptr : MeleeAttack::Attack(RandomItem(Pecks));
  if (!blow) return To<State_Battle>();
  blow->SubscribeForEvent("hit", this, [this](const AnimationEvent& hit) { Strikes::ByIndex(Ai()._attackers, hit); });
  return this;
}
