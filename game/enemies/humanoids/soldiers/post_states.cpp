/*
 * Keeps a fighter at his post while nothing happens, and holds him during a stun. Idling and
 * walking back alternate according to his distance from the post. Being alert leads to a chase if
 * he has a valid target, and otherwise back to idling. The stun is entered from outside these
 * transitions, when its status starts, and ends in the alert state.
 */
#include "game/enemies/humanoids/soldiers/post_states.hpp"

#include "engine/navigation/nav_agent.hpp"
#include "game/combat/over_time/status_dots.hpp"
#include "game/core/random_picks.hpp"

namespace {
constexpr Name IdleBreaks[]{"Idle-Bored1",  "Armed-Idle-Alert1", "Happy Idle",
                            "Happy Idle 2", "Offensive Idle",    "Sad Idle"};
constexpr RangedFloat FirstIdleBreak{1, 12}, LaterIdleBreaks{10, 15};
constexpr float OffPostRadii = 2;
}  // namespace

void HumanoidController::State_Idle::Enter(StateBase*) { _idleBreakTime = FirstIdleBreak.GetRandom(); }

StateBase* HumanoidController::State_Idle::Update() {
  HumanoidController& soldier = Ai();
  // He leaves beyond two radii but stops within one. With a radius of 0.5 that is 1 metre and 0.5
  // metres, and the gap keeps him from switching back and forth at a single limit.
  if (Distance(soldier.Tf().Position(), soldier._initialPlace) > OffPostRadii * soldier._agent->Radius)
    return To<State_RelaxedWalk>();
  if (_idleBreakTimer.IsFired(_idleBreakTime)) {
    _idleBreakTime = LaterIdleBreaks.GetRandom();
    soldier._animator->PlayLocked(RandomItem(IdleBreaks));
  } else {
    Stand();
  }
  return this;
}

StateBase* HumanoidController::State_RelaxedWalk::Update() {
  HumanoidController& soldier = Ai();
  const Vec3 place = soldier.Tf().Position();
  if (Distance(place, soldier._initialPlace) < soldier._agent->Radius) return To<State_Idle>();
  HeadFor(soldier._initialPlace);
  soldier.EaseTowards(Normalized(Flat(soldier._agent->SteeringTarget() - place)), soldier._strafeRotationSpeed);
  const Name run = Run();
  return Stay(run ? run : Name("Movement-Relaxed-Walk"));
}

StateBase* HumanoidController::State_AlertAtPost::Update() {
  if (HasValidTarget()) return To<State_Chase>();
  return To<State_Idle>();
}

ADot& HumanoidController::State_Stun::Stunable() {
  // Created at the first request and then kept, so that the handler that enters this state is
  // added only once.
  if (!_stunable) {
    _stunable = std::make_unique<::Stunable>(Ai().Object(), DotMultipleActivationType::MaxDuration, this);
    _stunable->Starts.Add(this, [this](ADot::StartArgs) { Machine().GoTo(this); });
  }
  return *_stunable;
}

void HumanoidController::State_Stun::Enter(StateBase*) { Ai()._animator->PlayLocked("Stun"); }

StateBase* HumanoidController::State_Stun::Update() {
  Stay("Stun");
  if (Stunable().IsActive()) return this;
  return To<State_Alert>();
}
