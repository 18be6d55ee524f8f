// The shot that the player aims himself. A light press with a bow is an ordinary attack.
#include "game/animation/character_animator.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float ShotSeconds = 0.45f;

// Says whether he is too tired for it, and then has the state show that.
bool Strain(PlayerExhaustion& exhaustion, int price, ITransitionResult& transition) {
  if (!exhaustion.IsExhaustedFor(price)) return false;
  exhaustion.Exhaust();
  exhaustion.PlayAttack(transition);
  return true;
}
}  // namespace

std::span<const Name> PlayerAttacker::BowStatesOf(const PlayerHands& hands) {
  static constexpr Name States[] = {DrawState, OverdrawState, ShootState, LowerState};
  return std::span(States).first(hands.IsBow() ? std::size(States) : 0);
}

Ref<WeaponBow> PlayerAttacker::Bow() const { return HandWeapon(Hand::Left).As<WeaponBow>(); }

bool PlayerAttacker::IsAiming() const {
  const Name state = Animator().GetCurrentAnimation();
  return state == DrawState || state == OverdrawState;
}

// The arrow stays on the string.
void PlayerAttacker::LowerBow() { Animator().Play({.Animation = LowerState, .LockLayer = true, .IgnoreLocked = true}); }

void PlayerAttacker::AimRanged() {
  const Ref<WeaponBow> bow = Bow();
  _isShotWaiting = false;
  if (!bow || Animator().Is("drawing") || !MasteryTargeting::IsAble(*_player)) return;
  if (!_player->Mover().IsEffectivelyGrounded() || _player->Blocker().WantsToBlock) return;
  const auto transition = Animator().Play({.Animation = DrawState, .LockLayer = true, .CrossFade = CrossFade});
  if (!transition->EntranceSuccess()) return;
  Strain(_player->Exhaustion(), AttackStaminaPrice(*bow->Data(), bow->Item()), *transition);
  bow->Draw();
}

void PlayerAttacker::ShootRanged() {
  const Ref<WeaponBow> bow = Bow();
  _isShotWaiting = false;
  if (!bow || Animator().IsNot("drawing")) return;
  const auto transition = _player->Mover().IsEffectivelyGrounded()
                              ? Animator().Play({.Animation = ShootState, .LockLayer = true, .CrossFade = CrossFade})
                              : FalseEntranceResult::Instance();
  // Let go before the bow was drawn, in the air or with busy arms: only a shot ends the aim, so it waits.
  if (!transition->EntranceSuccess()) {
    _isShotWaiting = IsAiming();
    return;
  }
  const int price = AttackStaminaPrice(*bow->Data(), bow->Item());
  const bool isExhausted = Strain(_player->Exhaustion(), price, *transition);

  bow->StartAttack(ShotSeconds, AttackType::Light, {this, &PlayerAttacker::SelfImpact}, _targetLayers,
                   _environmentLayers, {});
  bow->IsAimingAttack = true;
  bow->OnShot({this, &PlayerAttacker::FireShotEvent});
  transition->SubscribeForEvent("Shoot", this, [this, bow, price, isExhausted] {
    if (!bow) return;
    bow->Shoot(_reticle->Tf().Position());
    Spend(price, isExhausted);
    _player->ManaPool().TakeDamage(bow->Data()->CalculateManaPrice(bow->Item()));
  });
}
