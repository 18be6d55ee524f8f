/*
 * Throws a held dagger as a projectile that carries the weapon's damage plus a bonus. Use picks
 * the dagger and plays the state of its hand, waits for the animation's event, and only then lets
 * Throw build and launch the knife. The counter _throws decides whose turn it is and grows only
 * when a knife leaves the hand, so an interrupted throw doesn't pass the turn on.
 */
#include "game/masteries/skills/rogue/skill_knife_throw.hpp"

#include "engine/assets/template.hpp"
#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/rogue/rogue_skill_nodes.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/thrown_weapon.hpp"

REGISTER_TYPE(Skill_KnifeThrow);

// Loading runs on its own. Until it is done _knife is null, and Use refuses.
void Skill_KnifeThrow::OnFirstFrame() { LoadKnife().Detach(); }

Task<> Skill_KnifeThrow::LoadKnife() {
  const auto node = Data.As<RogueMastery_KnifeThrow>();
  _knife = co_await node->Projectile.LoadSafe(&Object());
}

void Skill_KnifeThrow::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Use(owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_KnifeThrow::Use(Ref<Player> player, Callback<void()> onSuccess) {
  const auto node = Data.As<RogueMastery_KnifeThrow>();
  const auto dagger = WeaponInTurn::Of(player->Equipment(), _throws, {ItemCategory::Dagger});
  // Checked before the general refusal, so that a hero without a dagger learns the reason.
  if (!dagger) {
    Refuse(NoDaggerKey);
    co_return;
  }
  if (!_knife || !MasteryTargeting::CanAct(*player)) {
    Refuse();
    co_return;
  }
  const bool isLeft = dagger->Hand == WeaponData::Hand::Left;
  const auto throwing = player->Animator()->Play({.Animation = isLeft ? node->LeftHandState : node->RightHandState,
                                                  .LockLayer = true,
                                                  .CrossFade = 0.1f,
                                                  .ExitFixedTimeOffset = node->ExitTime});
  if (!throwing->EntranceSuccess()) {
    Refuse();
    co_return;
  }
  ThrownWeapon::TurnToAim(*player);

  // Both hands' states need an event with this name, as the knife leaves only when the wait for it
  // succeeds.
  if (!co_await throwing->WaitForEvent("Shoot")) co_return;
  // The dagger was chosen before the wait, so it has to be checked again: the equipment may have
  // changed since.
  if (!Alive() || !player || !ThrownWeapon::CanLetGo(*player, *dagger)) co_return;  // the skill may have left its slot
  ++_throws;
  onSuccess();
  SoundManager::PlaySfx2D(node->ThrowSfx).Detach();
  Throw(*player, *node, *dagger);
  // Hiding is detached, so this use ends without waiting for the dagger to show again. Throw comes
  // first because it aims from the dagger's transform.
  ThrownWeapon::Hide(dagger->Slot, node->HiddenFor).Detach();
}

void Skill_KnifeThrow::Throw(Player& player, const RogueMastery_KnifeThrow& node, const WeaponInTurn& dagger) const {
  const Vec3 direction = ThrownWeapon::Aim(player, dagger.Weapon->Tf());
  // Dereferences _knife, which Use has checked. Damage, gravity and tag are set before Launch, so
  // the knife flies with all of them.
  Projectile& knife = ThrownWeapon::Make(player, dagger, *_knife->Root().Find<Projectile>());
  knife.Damage = DamageOf(std::move(knife.Damage), node.PierceDamage());
  knife.GravityScale = node.GravityScale;
  knife.CustomDamageData.Add(QuietHitTag{});
  ThrownWeapon::Launch(player, dagger, knife, direction * node.Speed, node.PointBlankDistance);
}

std::vector<DamagePair> Skill_KnifeThrow::DamageOf(std::vector<DamagePair> damages, float bonus) {
  // A bonus of 2.6 turns 10 piercing damage into 13. A weapon without piercing damage gets a new
  // entry of 3, but a bonus of 0.4 rounds to 0 and adds no empty entry.
  const int more = RoundToInt(bonus);
  if (const auto pierce = std::ranges::find(damages, DamageType::Pierce, &DamagePair::Type); pierce != damages.end())
    pierce->Value += more;
  else if (more >= 1)
    damages.push_back({.Type = DamageType::Pierce, .Value = more});
  return damages;
}
