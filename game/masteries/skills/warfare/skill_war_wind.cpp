/*
 * Makes the hero spin through a series of turns, each with one weapon blow to the enemies around
 * him and a push outwards. A press is first tested by RefusesAtOnce; ActivateInternal then starts
 * the coroutine Spin, which tests again, plays the animation and, at the time of each turn, calls
 * Strike and then Throw. That order matters: Strike enters the enemies it hit in _thrown, and
 * Throw shoves those entered. The table lasts for one spin, so that later turns push an enemy only
 * by the distance still lacking.
 */
#include "game/masteries/skills/warfare/skill_war_wind.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/masteries/warfare/war_wind_node.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_WarWind);

namespace {
constexpr Name HandsKey = "Warfare-WarWind-Hands-Validation", WarWindRootMotion = "war-wind";
constexpr float LeastShove = 0.001f;

// Weapons without a dual stance family and spears can't spin. Callers test for an empty hand
// first, so that it isn't taken for an unfit weapon.
bool Spins(const WeaponData* weapon) {
  const DualStanceFamily family = DualStanceFamilyOf(weapon);
  return family != DualStanceFamily::None && family != DualStanceFamily::Spears;
}

// Bosses and the dead stay where they are. The shove is detached, so the spin goes on while the
// enemy still slides.
void ShoveOutwards(const Player& player, AI& enemy, float distance, float duration) {
  if (enemy.IsBoss() || !enemy.Health()->IsAlive()) return;
  const Vec3 offset = Flat(enemy.Tf().Position() - player.Tf().Position());
  // An enemy less than 0.01 from the hero's position on the ground gives no usable direction, so
  // he is pushed the way the hero faces.
  const Vec3 direction = Normalized(LengthSquared(offset) < 1e-4f ? player.Tf().Forward() : offset);
  auto lives = [&enemy](MoveFlags) { return enemy.Health()->IsAlive(); };
  enemy.Shove(direction * distance, duration, {&enemy, lives}).Detach();
}
}  // namespace

bool Skill_WarWind::HoldsUnspinnable(const PlayerHands& hands) {
  return (hands.Right && !Spins(hands.Right.Get())) || (hands.Left && !Spins(hands.Left.Get()));
}

// The order of the result is the order of the blows: a pair begins with the right hand. One unfit
// weapon rules out both hands, even if the other could spin.
std::vector<WeaponData::Hand> Skill_WarWind::StrikingHands(const PlayerHands& hands) {
  if (HoldsUnspinnable(hands)) return {};
  if (IsDualStancePair(hands)) return {Hand::Right, Hand::Left};
  if (hands.Right) return {Hand::Right};
  if (hands.Left) return {Hand::Left};
  return {};
}

// Returns one weapon per turn, or nothing if the hands can't spin or turns is 0. A hand that shows
// no melee weapon counts as empty.
Skill_WarWind::Strikers Skill_WarWind::TryCollectStrikers(Player& player, size_t turns) {
  PlayerEquipment& equipment = player.Equipment();
  auto shownIn = [](const IEquipmentSlot* slot) { return slot ? slot->Instance().As<MeleeWeapon>() : nullptr; };
  const Ref<MeleeWeapon> right = shownIn(equipment.ActiveRightArmSlot()), left = shownIn(equipment.ActiveLeftArmSlot());
  const std::vector<Hand> hands = StrikingHands(
      {.Right = right ? right->Data() : nullptr, .Left = left ? left->Data() : nullptr, .IsDual = equipment.IsDual()});
  Strikers strikers;
  // The hands take turns by remainder: with a pair and three turns the blows are right, left,
  // right. A single weapon strikes every time, as turn % 1 is 0.
  for (size_t turn = 0; turn < turns && !hands.empty(); ++turn)
    strikers.push_back(hands[turn % hands.size()] == Hand::Right ? right : left);
  return strikers;
}

bool Skill_WarWind::RefusesAtOnce(Player& player) {
  // This test comes first because unfit weapons also yield no strikers, and the player would then
  // get the refusal without the reason about his hands.
  if (HoldsUnspinnable(player.Equipment().ActiveHands())) {
    Refuse(HandsKey);
    return true;
  }
  if (!TryCollectStrikers(player, 1).empty()) return false;
  Refuse();
  return true;
}

void Skill_WarWind::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Spin(owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_WarWind::Spin(Ref<Player> player, Callback<void()> onSuccess) {
  const auto node = Data.As<WarfareMastery_WarWind>();
  const Strikers strikers = TryCollectStrikers(*player, node->Turns.size());
  // Tests the hands again as they are when the spin starts.
  if (HoldsUnspinnable(player->Equipment().ActiveHands())) {
    Refuse(HandsKey);
    co_return;
  }
  // The test for an empty list must stay ahead of strikers.front() below.
  if (strikers.empty() || !CanInterrupt(*player)) {
    Refuse();
    co_return;
  }

  CharacterAnimator& animator = *player->Animator();
  // The first weapon sets the pace for the whole spin, and the node's times are divided by it: at
  // speed 1.25, a turn at 0.5 comes at 0.4.
  const float speed = node->SpeedOf(DualStanceFamilyOf(strikers.front()->Data().Get()));
  animator.Animator().SetFloat(SkillSpeed, speed);
  const auto spinning = animator.Play(Interrupting(node->State, node->ExitTime / speed));
  if (!spinning->EntranceSuccess()) {
    Refuse();
    co_return;
  }
  TakeOverMovementBlends(animator);
  // Success is reported only once the animation has been entered; each refusal above returns
  // before it.
  onSuccess();
  if (const auto target = player->TargetFinder().CurrentTargetCollider()) player->Mover().RotateToTarget(&target->Tf());

  // The node's level may change while the hero spins.
  const float damageScale = node->DamageScale();
  // Entries left from another spin would count as distance already covered and shorten the new
  // shoves.
  _thrown.Clear();
  player->Mover().RootMotionScaler.Set(WarWindRootMotion, node->RootMotionScale);
  const Finally done{[&] {
    _thrown.Clear();
    player->Mover().RootMotionScaler.Remove(WarWindRootMotion);
  }};
  for (size_t turn = 0; turn < strikers.size(); ++turn) {
    if (!co_await spinning->WaitForTime(node->Turns[turn] / speed)) break;
    // The hero may have died or vanished during the wait, so this is tested after each one.
    if (!player || !player->Health()->IsAlive()) break;
    // If the weapon is gone by now, only the blow is dropped; enemies struck earlier are still
    // shoved.
    if (strikers[turn]) Strike(*player, *strikers[turn], *node, damageScale);
    Throw(*player, node->ThrownBy(int(turn)), node->ShoveDuration / speed);
  }
  co_await spinning->WaitForExit();
}

void Skill_WarWind::Strike(Player& player, MeleeWeapon& weapon, const WarfareMastery_WarWind& node, float damageScale) {
  const auto parry = player.Find<PlayerParry>();
  weapon.StartAttack(1, WeaponData::AttackType::Heavy, nullptr, {}, {}, {.Tags = node.Tags});
  weapon.SetAttackModifiers(damageScale, {UnparriableTag{}});
  // Resets the damage scale and ends the attack however the function is left, so that this turn's
  // scale doesn't carry over to later blows.
  const Finally strikeEnds{[&] {
    weapon.SetAttackModifiers(1);
    weapon.StopAttack();
  }};

  bool hasHit = false;
  // Loops over a copy, since a blow may kill an enemy and change the list of instances meanwhile.
  for (const Ref<AI> enemy : std::vector(AI::Instances())) {
    if (!MasteryTargeting::IsEnemy(enemy) || !MasteryTargeting::InBodyReach(player, *enemy, node.Radius)) continue;
    const Ref<Collider> body = enemy->Controller();
    if (!body) continue;
    // Must be read before the hit, which may itself end the enemy's attack.
    const bool breaksAttack = parry && !enemy->IsBoss() && PlayerParry::IsStriking(*enemy);
    weapon.ForgetHits();  // so that even a weapon that hurts only one enemy a swing hurts them all
    if (!weapon.HitColliders({&body, 1}, WeaponData::AttackType::Heavy) || !enemy) continue;
    hasHit = true;
    if (breaksAttack && enemy->Health()->IsAlive()) parry->Stagger(*enemy);
    _thrown.Add(enemy);
  }
  // The operator |= calls StrikeLimbs even if a body was hit; with || the limbs would then be
  // spared.
  hasHit |= StrikeLimbs(player, weapon, node.Radius);
  if (hasHit) player.CameraImpulse().Fire(node.CameraShake);
}

// The legs of golems and the heads of hydras have health of their own, which a hit on the body doesn't reduce.
bool Skill_WarWind::StrikeLimbs(const Player& player, MeleeWeapon& weapon, float radius) {
  std::vector<Ref<Collider>> touched;
  Physics::Overlap(Shape::Sphere(radius), {player.Tf().Position()}, touched, player.Attacker().TargetLayers(),
                   Triggers::Ignore);
  std::vector<Ref<SceneObject>> struck;
  bool hasHit = false;
  for (const Ref<Collider> limb : touched) {
    const Ref<AI> giant = limb ? limb->FindAbove<AI>() : nullptr;
    // Passes over colliders whose health is the enemy's own, because Strike deals with bodies and
    // they would be hurt twice.
    if (!MasteryTargeting::IsEnemy(giant) || limb->FindAbove<Health>() == giant->Health()) continue;
    weapon.ForgetHits();
    hasHit |= weapon.HitColliders({&limb, 1}, WeaponData::AttackType::Heavy, &struck);
  }
  return hasHit;
}

// An enemy that an earlier turn struck is shoved on, even if this turn didn't reach it.
void Skill_WarWind::Throw(const Player& player, float thrownBy, float duration) {
  // thrownBy is the total distance up to this turn, not a step. An enemy entered with 1 is shoved
  // by 1.5 when the total is 2.5, and 2.5 is then stored through the reference. If the total
  // hasn't grown by more than LeastShove, the entry stays as it was.
  for (auto& [enemy, distance] : _thrown) {
    const float further = thrownBy - distance;
    if (further <= LeastShove) continue;
    distance = thrownBy;
    if (enemy) ShoveOutwards(player, *enemy, further, duration);
  }
}
