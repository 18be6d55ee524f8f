#include "game/player/movement/locomotion_states.hpp"

#include "game/player/equipment/player_hands.hpp"

namespace {
constexpr float MaxPullAnimationSpeed = 2;

using StepBacks = std::array<Name, LocomotionStates::StepBackWeights>;
constexpr StepBacks RaisedStepBacks{"ultra_main_back_step_light_02", "ultra_main_back_step_medium_02",
                                    "ultra_main_back_step_heavy_02"};
constexpr StepBacks RaisedTwoHandedStepBacks{"ultra_th_back_step_light_02", "ultra_th_back_step_medium_02",
                                             "ultra_th_back_step_heavy_02"};

struct Stance {
  Name Walking, Blocking;
};

bool Is(Ref<WeaponData> weapon, ItemCategory category) { return weapon && weapon->ItemCategory().Is(category); }

Stance StanceOf(const PlayerHands& hands) {
  const bool isRightAShield = Is(hands.Right, ItemCategory::Shield);
  if (!hands.IsArmed()) return {"Movement-Unarmed", "Movement-Block-Shield"};
  if (hands.IsUpHand() && hands.RightHeldTwoHanded)
    return {"Movement-Armed-HandUp-TwoHanded", "Movement-Block-HandUp-TwoHanded"};
  if (hands.IsLightTwoHanded()) return {"Movement-Armed-TwoHanded", "Movement-Block-TwoHanded"};
  if (hands.IsUpHand()) {
    if (hands.IsShielded()) return {"Movement-Armed-HandUp", "Movement-Block-HandUp-Shield"};
    if (hands.IsDual && hands.Left) return {"Movement-Armed-HandUp", "Movement-Block-LeftArm"};
    return {"Movement-Armed-HandUp", "Movement-Block-HandUp-TwoHanded"};
  }
  if (hands.IsStaff()) return {"Movement-Staff", "Movement-Block-HandUp-TwoHanded"};
  if (hands.IsShielded()) return {"Movement-Armed", "Movement-Block-Shield"};
  if (hands.IsBow()) return {"Movement-Armed-Bow", "Movement-Block-LeftArm"};
  if (hands.IsDual && hands.Right && !isRightAShield && hands.Left && !hands.Left->IsUpHand())
    return {"Movement-Armed", "Movement-Block-Dual"};
  if (Is(hands.Right, ItemCategory::Spear)) return {"Movement-Armed", "Movement-Block-HandUp-TwoHanded"};
  if (isRightAShield && !hands.Left) return {"Movement-Armed", "Movement-Block-TwoHanded-Shield"};
  if (!hands.Right || isRightAShield) return {"Movement-Armed", "Movement-Block-LeftArm"};
  return {"Movement-Armed", "Movement-Block-RightArm"};
}
}  // namespace

Name LocomotionStates::LocomotionOf(const PlayerHands& hands, bool blocking) {
  const Stance stance = StanceOf(hands);
  return blocking ? stance.Blocking : stance.Walking;
}

Name LocomotionStates::StepBackOf(const PlayerHands& hands, int weight) {
  if (hands.IsUpHand())
    return (hands.RightHeldTwoHanded ? RaisedTwoHandedStepBacks : RaisedStepBacks).at(size_t(weight));
  if (hands.IsLightTwoHanded()) return "straight_sword_th_back_step_01";
  return "core_main_back_step_medium_01";
}

float LocomotionStates::PullAnimationSpeed(float sideSpeed, float clipSideSpeed) {
  return clipSideSpeed > 0 ? std::clamp(sideSpeed / clipSideSpeed, 0.f, MaxPullAnimationSpeed) : 1;
}
