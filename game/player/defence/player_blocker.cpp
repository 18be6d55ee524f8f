/*
 * Connects the hero's guard to the damage he takes. Hits on his health are passed to a Resolution
 * before they count, while kicks are handled after the damage, from the tags that the hit has
 * gathered by then. Projectiles without damage never reach that path, so they have their own
 * entry, which asks the mechanics' hooks directly. What the hands hold decides the animation set,
 * the shield that blocks and the stamina price. The moment at which the guard goes up is found by
 * comparing frames.
 */
#include "game/player/defence/player_blocker.hpp"

#include "engine/physics/character_controller.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/elemental_health.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/defence/block_resolution.hpp"
#include "game/player/defence/incoming_shot.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"
#include "game/player/stats/player_stats.hpp"

REGISTER_TYPE(PlayerBlocker);

namespace Record = HeroStatSourcesRecording;
using Guard = PlayerBlocker::Guard;

// In these sets the names are shifted by one step: Mid plays the state called heavy, and Heavy
// plays the one called break.
const Guard PlayerBlocker::ShieldGuard{"shield_off_guard_block_light_01", "shield_off_guard_block_heavy_01",
                                       "shield_off_guard_break_02"};
const Guard PlayerBlocker::TwoHandedGuard{"ultra_th_guard_block_light_01", "ultra_th_guard_block_heavy_01",
                                          "ultra_th_guard_break_01"};
const Guard PlayerBlocker::LightTwoHandedGuard{"straight_sword_th_guard_block_light_01",
                                               "straight_sword_th_guard_block_heavy_01",
                                               "straight_sword_th_guard_break_01"};
const Guard PlayerBlocker::ShieldAloneGuard{"shield_th_guard_block_light_01", "shield_th_guard_block_heavy_01",
                                            "shield_th_guard_break_01"};
const Guard PlayerBlocker::DualGuard{"straight_sword_dw_guard_block_light_01", "straight_sword_dw_guard_block_heavy_01",
                                     "straight_sword_dw_guard_break_01"};
const Guard PlayerBlocker::OffHandGuard{"straight_sword_off_guard_block_light_01",
                                        "straight_sword_off_guard_block_heavy_01", "straight_sword_off_guard_break_01"};

namespace {
constexpr float KickedSeconds = 0.5f, KickedSpeed = 2.5f;

bool HoldsShieldAlone(const PlayerHands& hands) { return hands.Right && hands.Right->IsShield() && !hands.Left; }

Ref<WeaponData> WeaponIn(const IEquipmentSlot* slot) { return slot ? slot->Data().As<WeaponData>() : nullptr; }

struct BasePrice {
  int Price = 0;
  Ref<WeaponData> Weapon;  // whose price it is; with two weapons, that of the right hand
};

BasePrice BlockStaminaBasePrice(const IEquipmentSlot* shieldSlot, PlayerEquipment& equipment,
                                HeroStatSources* sources) {
  auto priceOf = [&](const IEquipmentSlot& slot) -> BasePrice {
    const Ref<WeaponData> weapon = WeaponIn(&slot);
    Record::Equipment(sources, slot, float(weapon->BlockingStaminaPrice()));
    return {weapon->BlockingStaminaPrice(), weapon};
  };
  // A blocking shield sets the price alone, whatever the other hand holds. A null slot, or one
  // without a shield, falls through to the weapons.
  if (auto shield = WeaponIn(shieldSlot); shield && shield->IsShield()) return priceOf(*shieldSlot);

  const IEquipmentSlot *right = equipment.ActiveRightArmSlot(), *left = equipment.ActiveLeftArmSlot();
  if (equipment.IsDual()) {
    constexpr float Divisor = PlayerBlocker::DualBlockDivisor;
    float sum = 0;
    for (const IEquipmentSlot* slot : {right, left}) {
      if (!WeaponIn(slot)) continue;
      const float price = float(WeaponIn(slot)->BlockingStaminaPrice());
      // The record gets each weapon's own share: prices of 12 and 15 are noted as 8 and 10, which
      // add up to the 18 charged.
      Record::Equipment(sources, *slot, price / Divisor, HeroStatTerm::Ratio(price, HeroStatTerm::Number, Divisor));
      sum += price;
    }
    // Rounded once, after the sum. Two weapons at 10 cost 20 / 1.5 = 13.3, so 13; rounding each
    // share first would give 7 + 7 = 14.
    return {RoundToInt(sum / Divisor), WeaponIn(right)};
  }
  if (WeaponIn(right)) return priceOf(*right);
  if (WeaponIn(left)) return priceOf(*left);
  return {Record::Base(sources, PlayerBlocker::UnarmedBlockStaminaPrice), nullptr};
}
}  // namespace

void PlayerBlocker::OnCreated() {
  Health& health = *_player->Health();
  health.DamageValidation.Add(DamageValidationId::Blocking, this,
                              [this](DamageValidationEventArgs& hit) { Resolution(*this, hit).Run(); });
  _player->PoisonHealth().DamageValidation.Add(DamageValidationId::Blocking, this, &PlayerBlocker::ValidatePoison);
  const Ref<ADot> poison = &_player->Implementation(IPoisonable{});
  // ValidatePoison cancels the damage to the poison pool, and this keeps the poison effect itself
  // from starting. Both let poison through that has no damager.
  poison->Validate.Add(this, [this, poison](ADot::ValidationArgs& start) {
    if (DamageSource(poison->Damager()).Damager && PoisonStops.Any()) start.CanStart = false;
  });
  health.DamageTaken.Add(this, &PlayerBlocker::ReactToKick);
}

// Says whether his state permits a guard at all. Neither the control nor the stamina is considered
// here.
bool PlayerBlocker::CanBlock() const {
  const CharacterAnimator& animator = *_player->Animator();
  return !_player->IsFrozenOrPetrified() && animator.Is("block-allowed") && animator.IsNot("carry") &&
         animator.IsNot("pull") && animator.IsNot("stun");
}

double PlayerBlocker::BlockRaisedTime() {
  // The caller may run before this component's OnFrame, so the edge is brought up to date first;
  // otherwise a guard raised in this frame would still show its old time.
  RefreshBlockEdge();
  return _blockRaisedTime;
}

void PlayerBlocker::RefreshBlockEdge() {
  // Only the first call in a frame does the work. This also ends the recursion if a BlockRaised
  // handler asks for BlockRaisedTime.
  if (std::exchange(_blockEdgeFrame, Time::Frame()) == Time::Frame()) return;
  const bool wasBlocking = std::exchange(_wasBlocking, IsBlocking());
  // _wasBlocking already holds the new state here, so only a change from down to up gets past. The
  // time is stored before the event, so that handlers read the new one.
  if (wasBlocking || !_wasBlocking) return;
  _blockRaisedTime = Time::Now();
  BlockRaised.RaiseGuarded();
}

// The order of the tests matters, as the first match wins: heavy two-handed grips, then light
// ones, then a shield without a weapon.
const Guard& PlayerBlocker::GuardOf(const PlayerHands& hands) {
  if ((hands.IsUpHand() && hands.RightHeldTwoHanded) || hands.IsStaff() || (hands.IsSpear() && !hands.IsShielded()))
    return TwoHandedGuard;
  if (hands.IsLightTwoHanded()) return LightTwoHandedGuard;
  if (HoldsShieldAlone(hands)) return ShieldAloneGuard;
  // An empty left hand uses the shield's animations too, even if there is no shield.
  if (hands.IsShielded() || !hands.Left) return ShieldGuard;
  const bool areBothLow =
      hands.Right && !hands.Right->IsShield() && !hands.Right->IsUpHand() && !hands.Left->IsUpHand();
  // Reached only with something other than a guarding shield in the left hand. If the right hand
  // is empty, areBothLow is false and the off-hand set is used.
  return hands.IsDual && areBothLow ? DualGuard : OffHandGuard;
}

Name PlayerBlocker::ExhaustedGuardOf(const PlayerHands& hands, bool shield) {
  if (hands.IsUpHand()) return shield ? Name("OneHand_Up_Shield_Block_Hit_4") : TwoHandedGuard.Mid;
  if (!shield && hands.IsLightTwoHanded()) return LightTwoHandedGuard.Mid;
  return CharacterBase::ShieldGuardBreakState;
}

std::optional<WeaponData::Hand> PlayerBlocker::ShieldHandOf(const PlayerHands& hands) {
  if (hands.IsShielded()) return WeaponData::Hand::Left;
  // The right hand counts only while the left is empty. A shield held there beside another item
  // may thus yield no hand, although HeldShield still finds it.
  if (HoldsShieldAlone(hands)) return WeaponData::Hand::Right;
  return std::nullopt;
}

PlayerEquipmentSlot* PlayerBlocker::ActiveShieldSlot() const {
  PlayerEquipment& equipment = _player->Equipment();
  const auto hand = ShieldHandOf(equipment.ActiveHands());
  if (!hand) return nullptr;
  return hand == WeaponData::Hand::Right ? equipment.ActiveRightArmSlot() : equipment.ActiveLeftArmSlot();
}

Ref<WeaponData> PlayerBlocker::HeldShield() const {
  const PlayerHands hands = _player->Equipment().ActiveHands();
  for (const Ref<WeaponData>& held : {hands.Left, hands.Right})
    if (held && held->IsShield()) return held;
  return nullptr;
}

int PlayerBlocker::BlockStaminaPrice(const IEquipmentSlot* shieldSlot, bool isProjectile,
                                     HeroStatSources* sources) const {
  const BasePrice base = BlockStaminaBasePrice(shieldSlot, _player->Equipment(), sources);
  // The scale is applied before the hero's stats, and the result is rounded after them. With the
  // default third, a base price of 10 enters the stats as 3.33 rather than 3.
  const float price = float(base.Price) * (isProjectile ? _projectileBlockStaminaScale : 1);
  return RoundToInt(_player->Stats().StaminaPrice(StaminaAction::Block, price, base.Weapon.Get(), sources));
}

bool PlayerBlocker::TryDeflectProjectileWithoutDamage(Projectile& projectile, const HitInfo& hitInfo) {
  // The second group of hooks is asked only if no shield deflection took place, so one projectile
  // isn't claimed twice.
  return TryDeflectWithShield(projectile, hitInfo) || StopsPairlessProjectile(projectile, hitInfo);
}

bool PlayerBlocker::TryDeflectWithShield(Projectile& projectile, const HitInfo& hitInfo) {
  if (ProjectileDeflectors.IsEmpty() || !projectile.Alive() || !CanBlock()) return false;
  const Ref<WeaponData> shield = WeaponIn(ActiveShieldSlot());
  // A projectile that touched a shield's collider needs neither the control held nor a hit from
  // the front, so a shield that isn't raised counts too. In that case the shield passed to the
  // deflectors may be null.
  if (!hitInfo.Collider || !hitInfo.Collider->FindAbove<Shield>()) {
    if (!WantsToBlock || !shield || !IncomingShot::IsInFront(*this, projectile)) return false;
  }
  return ProjectileDeflectors.Any({nullptr, projectile, hitInfo, shield});
}

bool PlayerBlocker::StopsPairlessProjectile(Projectile& projectile, const HitInfo& hitInfo) {
  return projectile.Alive() && PairlessProjectileStops.Any(projectile, hitInfo);
}

void PlayerBlocker::ValidatePoison(DamageValidationEventArgs& hit) {
  if (hit.Damager && PoisonStops.Any()) hit.ModifiedDamage = 0;
}

void PlayerBlocker::ReactToKick(const DamageTakenEventArgs& taken) {
  const Tags& tags = taken.CustomData();
  const auto* kick = tags.Get<KickAttackTag>();
  if (!kick) return;
  // The broken block is tested first, so it gets its reaction even if the hit also carries the
  // blocked tag. A kick that was blocked without a break causes nothing here, and one that wasn't
  // blocked pushes him back.
  if (tags.Has<KickAttackBlockBreakTag>()) {
    SoundManager::PlaySfx(_player->GetHitSfxRef(), Tf().Position()).Detach();
    if (_player->Stats().IsLightMass())
      _player->BreakBlockAnimations();
    else
      _player->ShieldKnockBackAnimation();
  } else if (!tags.Has<AttackBlockedEventTag>()) {
    KnockBack(Normalized(kick->Forward)).Detach();
  }
}

Task<> PlayerBlocker::KnockBack(Vec3 direction) {
  const double end = Time::Now() + KickedSeconds;
  while (Time::Now() < end && _player->Mover().Mover().Enabled()) {
    // Scaled by the frame time, so the push covers about 2.5 × 0.5 = 1.25 units at any frame rate,
    // or less if the mover is disabled meanwhile.
    _player->Mover().Mover().Move(direction * (KickedSpeed * float(Time::Delta())));
    co_await Wait::NextFrame(this);
  }
}

void PlayerBlocker::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("cameraImpulse", _cameraImpulse, Fill::Required);
  f("blockAchievement", _blockAchievement);
  f("projectileBlockStaminaScale", _projectileBlockStaminaScale);
}
