/*
 * Runs a leap attack from the check of the weapons to the blow on landing. Leap() leads: it
 * collects the strikers, picks target and landing, plays the animation, waits for the take-off,
 * lets Fly() move the hero frame by frame and calls Land() if he arrives. The LeapStrikeSwing is
 * shared by the animation's events and Land(), so an enemy already hit in flight isn't made to
 * flinch as well. Root motion is switched off until the animation has ended.
 */
#include "game/masteries/skills/warfare/skill_leap_strike.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"
#include "game/animation/clip_time.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/swings/charged_swing_tables.hpp"
#include "game/masteries/skills/warfare/leap_path.hpp"
#include "game/masteries/skills/warfare/leap_strike_swing.hpp"
#include "game/masteries/warfare/leap_strike_node.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_LeapStrike);

namespace {
constexpr Name NoWeaponKey = "Warfare-LeapStrike-NoWeapon-Validation", LeapRootMotion = "leap-strike";
constexpr float RetargetDistance = 0.25f;  // that the target may move before he aims anew

bool IsLiving(Ref<const AI> enemy) { return enemy && enemy->Health()->IsAlive(); }

void FaceAtOnce(Player& player, Vec3 point) {
  const Vec3 way = Flat(point - player.Tf().Position());
  // Closer than a centimetre there is no usable direction, and the hero keeps his facing.
  if (LengthSquared(way) > 1e-4f) player.Tf().SetRotation(Quat::Look(way));
}

Vec3 LandingNear(const LeapPath& path, Ref<const AI> target, std::optional<Vec3> cursor) {
  const bool hasTarget = IsLiving(target);
  const std::optional<Vec3> aim = hasTarget ? std::optional(target->Tf().Position()) : std::nullopt;
  // Measured from the target's centre: with a radius of 0.5 and a gap of 0.7, the hero stops 1.2
  // short of it.
  const float stop = hasTarget ? target->ControllerRadius() + path.Node.LandingGap : 0;
  return path.LandingAt(LeapPath::WantedLanding(path.From, path.Forward, aim, cursor, path.Node.Reach(), stop));
}
}  // namespace

std::optional<Skill_LeapStrike::Grip> Skill_LeapStrike::GripOf(const PlayerHands& hands) {
  const DualStanceFamily right = DualStanceFamilyOf(hands.Right.Get()), left = DualStanceFamilyOf(hands.Left.Get());
  // A matching pair comes first. If both hands hold usable weapons that don't pair, only the right
  // one strikes; the left strikes alone only if the right has no family.
  if (IsDualStancePair(hands)) return Grip{right, true, true};
  if (right != DualStanceFamily::None) return Grip{right, true, false};
  if (left != DualStanceFamily::None) return Grip{left, false, true};
  return std::nullopt;
}

Name Skill_LeapStrike::StateOf(const LeapMove& leap, const Grip& grip) {
  // A grip without the right hand uses the mirrored state.
  return MirroredState::Of(leap.State, !grip.HasRight);
}

std::optional<Skill_LeapStrike::Strikers> Skill_LeapStrike::TryCollectStrikers(Player& player) {
  PlayerEquipment& equipment = player.Equipment();
  auto shownIn = [](const IEquipmentSlot* slot) { return slot ? slot->Instance().As<MeleeWeapon>() : nullptr; };
  const Ref<MeleeWeapon> right = shownIn(equipment.ActiveRightArmSlot()), left = shownIn(equipment.ActiveLeftArmSlot());
  const auto grip = GripOf(
      {.Right = right ? right->Data() : nullptr, .Left = left ? left->Data() : nullptr, .IsDual = equipment.IsDual()});
  if (!grip) return std::nullopt;
  // A weapon that isn't part of the grip is left out even though it is in hand, so the swing won't
  // use it.
  return Strikers{*grip, grip->HasRight ? right : nullptr, grip->HasLeft ? left : nullptr};
}

bool Skill_LeapStrike::RefusesAtOnce(Player& player) {
  if (TryCollectStrikers(player)) return false;
  Refuse(NoWeaponKey);
  return true;
}

void Skill_LeapStrike::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Leap(owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_LeapStrike::Leap(Ref<Player> player, Callback<void()> onSuccess) {
  // Collected anew, as the equipment may differ from what RefusesAtOnce() saw.
  const auto strikers = TryCollectStrikers(*player);
  if (!strikers) {
    Refuse(NoWeaponKey);
    co_return;
  }
  if (!CanInterrupt(*player)) {
    Refuse();
    co_return;
  }

  const Ref<const WarfareMastery_LeapStrike> node = Data.As<WarfareMastery_LeapStrike>();
  const Ref<AI> target = MasteryTargeting::LockedEnemy(*player);
  // Worked out before the hero turns, because without target and cursor the landing depends on the
  // direction he faces now.
  const Vec3 landing = LandingNear(LeapPath::Of(*player, *node), target, player->Input().PointedAt());
  FaceAtOnce(*player, target ? target->Tf().Position() : landing);

  const WeaponData* right = strikers->Right ? strikers->Right->Data().Get() : nullptr;
  LeapMove leap = node->LeapOf(strikers->Family, strikers->IsPair(), right);
  leap.State = StateOf(leap, *strikers);
  CharacterAnimator& animator = *player->Animator();
  animator.Animator().SetFloat(SkillSpeed, leap.Speed);
  // Times in LeapMove are clip times; dividing by the speed gives real seconds. An exit at 1.2
  // with a speed of 1.5 comes after 0.8 seconds.
  const auto leaping = animator.Play(Interrupting(leap.State, leap.ExitTime / leap.Speed));
  if (!leaping->EntranceSuccess()) {
    Refuse();
    co_return;
  }
  TakeOverMovementBlends(animator);
  // Reported only once the animation has been entered, so none of the refusals above counts as a
  // success.
  onSuccess();

  const auto swing = Make<LeapStrikeSwing>(player->Attacker(), strikers->Right, strikers->Left, node->Tags);
  swing->Follow(*leaping);
  player->Mover().RootMotionScaler.Set(LeapRootMotion, 0);  // Fly() moves him, not the animation
  // Runs however the coroutine leaves from here on, so the swings always end and root motion comes
  // back.
  const Finally done{[&] {
    swing->Finish();
    player->Mover().RootMotionScaler.Remove(LeapRootMotion);
  }};
  const bool hasTakenOff = co_await leaping->WaitForTime(leap.TakeOff / leap.Speed);
  const bool hasArrived = hasTakenOff && co_await Fly(player, target, node, leap, landing, leaping);
  // The hero may have died or the animation been cut off on the very frame of arrival, so both are
  // checked again before the blow.
  if (hasArrived && player && player->Health()->IsAlive() && !leaping->IsDisposed())
    Guarded(this, [&] { Land(*player, target, *node, *swing); });
  // Keeps `done` from running at touchdown: the swings and the root motion are only reset when the
  // animation exits.
  co_await leaping->WaitForExit();
}

Task<bool> Skill_LeapStrike::Fly(Ref<Player> player, Ref<AI> target, Ref<const WarfareMastery_LeapStrike> node,
                                 LeapMove leap, Vec3 landing, Ptr<ITransitionResult> leaping) {
  // The flight starts from where the hero stands at take-off, which may differ from where he stood
  // when the landing was chosen.
  const LeapPath path = LeapPath::Of(*player, *node);
  Vec3 aimedAt = IsLiving(target) ? target->Tf().Position() : path.From;
  for (;; co_await Wait::NextFrame()) {
    if (!player || leaping->IsDisposed()) co_return false;
    const auto time = ClipTime(player->Animator()->Animator(), leap.State);
    // Without a clip time for this state there is nothing to move by yet. `continue` still waits
    // for the next frame.
    if (!time) continue;

    // Compared with the last aim, not the last frame, so slow movement adds up until it passes the
    // limit.
    if (IsLiving(target) && Length(Flat(target->Tf().Position() - aimedAt)) > RetargetDistance) {
      aimedAt = target->Tf().Position();
      // Still reckoned from the start of the flight, so the path bends towards the new landing
      // while the progress runs on.
      landing = LandingNear(path, target, std::nullopt);
    }
    const float progress = LeapPath::FlightProgress(*time, leap.TakeOff, leap.Landing);
    const Vec3 position = player->Tf().Position();
    // The step leads to where the hero should be by now, not a fixed distance onward, so a step
    // that was blocked or too short is made up for in the next frame.
    const Vec3 move = Flat(Lerp(path.From, landing, progress) - position);
    // The flat step alone would leave him hanging above falling ground, so the drop at its end is
    // taken off.
    player->Mover().Mover().Move(move - Vec3::Up * path.DropAt(position + move));
    if (IsLiving(target)) FaceAtOnce(*player, target->Tf().Position());
    // Tested after the move, so the last step up to the landing is still made.
    if (progress >= 1) co_return true;
  }
}

void Skill_LeapStrike::Land(Player& player, Ref<AI> target, const WarfareMastery_LeapStrike& node,
                            LeapStrikeSwing& swing) {
  auto isInReach = [&](AI& enemy) { return MasteryTargeting::InBodyReach(player, enemy, node.ImpactRadius); };
  auto isInImpact = [&](Ref<AI> enemy) { return MasteryTargeting::IsEnemy(enemy) && isInReach(*enemy); };
  // The chosen target has priority if it is within the impact; otherwise the nearest enemy in
  // front takes the blow.
  const Ref<AI> struck =
      isInImpact(target) ? target : MasteryTargeting::NearestInFront(player, node.TargetFrontDot, isInReach);
  // Strikes before the loop, so that HasHit() there already knows everyone the weapons have hit.
  if (struck && struck->Controller()) swing.Strike(struck->Controller());
  // Goes through a copy, because the list of instances may change while enemies react. The struck
  // one and those already hit don't flinch.
  for (const Ref<AI> enemy : std::vector(AI::Instances()))
    if (enemy != struck && isInImpact(enemy) && !swing.HasHit(enemy->Health())) enemy->Flinch(&player.Object());
  player.CameraImpulse().Fire(node.CameraShake);
}
