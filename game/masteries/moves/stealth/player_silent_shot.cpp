// The silent kill with bow, staff and wand.
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/finishers/player_backstab.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float HalfPlane = 180;  // degrees: everywhere behind the enemy's shoulders
}

bool PlayerSilentKill::ShootsFromRange(Ref<const WeaponData> weapon) { return weapon && weapon->IsRanged(); }

bool PlayerSilentKill::IsQuietShot(Ref<const WeaponData> weapon) {
  return weapon && weapon->ItemCategory().Is(ItemCategory::Bow);
}

bool PlayerSilentKill::KillsFromRange(bool takes, const Transform& target, Vec3 shooter, float reach) {
  return takes && PlayerBackstab::IsBehind(target.Position(), target.Forward(), shooter, HalfPlane, reach);
}

// Turns an ordinary hit into a deadly one by adding tags while the hit is still being validated.
// Distance and side are judged from where the hero stands as the shot lands, not from where he
// fired it. An early return adds no tags.
void PlayerSilentKill::KillByShot(DamageValidationEventArgs& hit) const {
  const auto shot = hit.Sender && hit.Damager ? hit.Damager->Find<Projectile>() : nullptr;
  // A deflected projectile doesn't count, and a hit that already carries a LethalForTag isn't
  // marked or announced a second time.
  if (!shot || shot->CustomDamageData.Has<DeflectedProjectileTag>() || hit.CustomData.Has<LethalForTag>()) return;
  const Ref<WeaponData> weapon = shot->Weapon ? shot->Weapon->Data() : nullptr;
  const Ref<AI> enemy = hit.Sender->FindAbove<AI>();
  const auto node = Node();
  if (!ShootsFromRange(weapon) || !enemy || !node) return;
  if (!KillsFromRange(Takes(enemy), enemy->Tf(), Tf().Position(), node->RangedReach())) return;
  // Asked last, so that the shield matters only for a shot that would otherwise kill.
  if (enemy->CatchesWithShield(hit)) return;

  const bool isQuiet = IsQuietShot(weapon);
  MarkShot(hit, enemy->Health(), isQuiet);
  AnnounceWhenDead(enemy, isQuiet).Detach();
}

void PlayerSilentKill::MarkShot(DamageValidationEventArgs& hit, Ref<HealthBase> victim, bool quiet) {
  hit.CustomData.Add(LethalForTag{victim});
  hit.CustomData.Add(LethalHitTag{});
  if (quiet) hit.CustomData.Add(QuietHitTag{});
}

Ref<AI> PlayerSilentKill::ChosenTarget(Ref<const RogueMastery_SilentKill> node) const {
  const Ref<Weapon> weapon = _player->Attacker().NextWeapon();
  if (!node || !weapon || !ShootsFromRange(weapon->Data())) return nullptr;
  // In this state the hero's own facing picks the enemy. The locked enemy below is returned
  // without a check of the reach, which ShotTarget() makes through KillsFromRange().
  if (_player->Animator()->Is("drawing")) return AimedEnemy(node->RangedReach());
  return MasteryTargeting::LockedEnemy(*_player);
}

Ref<AI> PlayerSilentKill::AimedEnemy(float reach) const {
  const Vec3 here = Tf().Position(), aim = Tf().Forward();
  Ref<AI> nearest;
  float least = Infinity;
  for (const Ref<AI>& enemy : AI::Instances()) {
    if (!MasteryTargeting::IsEnemy(enemy)) continue;
    const Vec3 there = enemy->Tf().Position();
    const float distance = LengthSquared(Flat(there - here));
    if (distance >= least || !OnAimLine(here, aim, there, enemy->ControllerRadius() + _aimLineMargin, reach)) continue;
    // An enemy out of sight doesn't lower `least`, so a visible one farther along the line can
    // still be chosen.
    if (!MasteryTargeting::InSight(*_player, *enemy)) continue;
    nearest = enemy;
    least = distance;
  }
  return nearest;
}

// Splits the flat offset to the target into a part along the aim and a part aside from it. With a
// radius of 0.7 and a reach of 10, a target 8 ahead and 0.5 aside is on the line, but one 1 aside
// isn't. A target behind the shooter gives a negative `along`.
bool PlayerSilentKill::OnAimLine(Vec3 shooter, Vec3 aim, Vec3 target, float radius, float reach) {
  const Vec3 flatAim = Flat(aim), offset = Flat(target - shooter);
  // An aim straight up or down leaves no flat direction to normalize.
  if (LengthSquared(flatAim) < 0.0001f) return false;
  const Vec3 direction = Normalized(flatAim);
  const float along = Dot(offset, direction);
  return along > 0 && along <= reach && Length(offset - direction * along) <= radius;
}

Ref<AI> PlayerSilentKill::ShotTarget() const {
  const auto node = Node();
  if (!IsLearned(node)) return nullptr;
  const Ref<AI> target = ChosenTarget(node);
  const bool dies = target && KillsFromRange(Takes(target), target->Tf(), Tf().Position(), node->RangedReach());
  return dies ? target : nullptr;
}

Ref<AI> PlayerSilentKill::LongShotTarget() const {
  if (const Ref<AI> shot = ShotTarget()) return shot;
  // Without a kill, the same choice of target still counts if the hero's ambush scale on it is
  // above 1.
  const Ref<AI> surprised = ChosenTarget(Node());
  return surprised && _crouch->AmbushScaleOn(surprised) > 1 ? surprised : nullptr;
}

void PlayerSilentKill::DrawLongShot(PlayerAttackStart& start) const {
  if (start.IsCancelled || start.IsExhausted || start.Kind != PlayerAttackKind::Combo ||
      start.AttackType != WeaponData::AttackType::Light)
    return;
  // `Weapon` may be empty at this point, and then the chosen weapon decides.
  const Ref<Weapon> weapon = start.Weapon ? start.Weapon : start.ChosenWeapon;
  if (weapon.As<WeaponBow>() && LongShotTarget()) start.Animation = _longShotState;
}
