/*
 * Ties the payment and the hits of one attack to the events of its animation. Begin stores Track
 * as the start's Continuation, so a state passed to ContinueIn is followed like the first one. For
 * each state, OnEvent opens and closes blades or shoots, while FollowToEnd stops the blades at the
 * exit time and lets the attacker chain the next press. The lists of open and paid weapons are
 * shared by all these states, so a blade that swings again in a later state isn't charged again.
 */
#include "game/player/attack/attack_swing.hpp"

#include "game/animation/transition_result.hpp"
#include "game/combat/health/mana.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

PlayerAttacker::Swing::Swing(PlayerAttacker& attacker, const Press& press, PlayerAttackStart& start, bool isFree)
    : _attacker(&attacker), _press(press), _start(&start), _isFree(isFree) {}

void PlayerAttacker::Swing::Begin(PlayerAttacker& attacker, const Press& press, PlayerAttackStart& start, bool isFree,
                                  float exitTime) {
  const auto swing = Make<Swing>(attacker, press, start, isFree);
  start.Continuation = {swing.Get(), &Swing::Track};
  // From here on the Ptr inside the FollowToEnd coroutine keeps the swing alive, as the local one
  // ends with this function.
  swing->Track(start.Transition, exitTime);
}

void PlayerAttacker::Swing::Track(const Ptr<ITransitionResult>& transition, float exitTime) {
  if (!transition) return;
  _attacker->BeginBlow(transition);
  transition->SubscribeForEvent(this, &Swing::OnEvent);
  FollowToEnd(this, transition, exitTime).Detach();
}

Task<> PlayerAttacker::Swing::FollowToEnd(Ptr<Swing> swing, Ptr<ITransitionResult> transition, float exitTime) {
  const Ref<PlayerAttacker> attacker = swing->_attacker;
  // False if the state ended before its exit time: the blades are stopped all the same, but no
  // waiting press is chained.
  const bool reachedExitTime = co_await transition->WaitForExitTime(exitTime);
  if (swing->_press.Weapon) swing->_press.Weapon->StopAttack();
  for (Ref<Weapon> weapon : swing->_open)
    if (weapon) weapon->StopAttack();
  if (reachedExitTime && attacker) attacker->ChainOrEndCombo();

  co_await transition->WaitForExit();

  // The swing lives one frame longer: whoever has replaced the state may still pass the next one to ContinueIn.
  co_await Wait::NextFrame();
}

void PlayerAttacker::Swing::OnEvent(const AnimationEvent& event) {
  if (!_attacker) return;
  if (_press.Weapon) _press.Weapon->AnimatorEventFired.Raise(event);

  if (event.Text == "attack")
    Open(_press.Weapon);
  else if (event.Text == "attack-left")
    Open(WeaponOrFist(Hand::Left));
  else if (event.Text == "attack-right")
    Open(WeaponOrFist(Hand::Right));
  else if (event.Text == "hit" || event.Text == "Hit")
    Close(_press.Weapon);
  else if (event.Text == "hit-left")
    Close(WeaponOrFist(Hand::Left));
  else if (event.Text == "hit-right")
    Close(WeaponOrFist(Hand::Right));
  else if (event.Text == "Shoot")
    Shoot();
}

Ref<Weapon> PlayerAttacker::Swing::WeaponOrFist(Hand hand) const {
  if (Ref<Weapon> weapon = _attacker->HandWeapon(hand)) return weapon;
  return hand == Hand::Left ? _attacker->_leftHandUnarmed : _attacker->_rightHandUnarmed;
}

void PlayerAttacker::Swing::Open(Ref<Weapon> weapon) {
  if (!weapon) return;
  PlayerAttacker& attacker = *_attacker;
  PayFor(*weapon);
  AddUnique(_open, weapon);

  AnimationTags tags = attacker.TagsOf(*weapon, _press.Animation, _press.AttackType);
  tags.Tags = tags.Tags | _start->ExtraTags;
  weapon->StartAttack(SwingSeconds, _press.AttackType, {&attacker, &PlayerAttacker::OnWeaponHits},
                      attacker._targetLayers, attacker._environmentLayers, tags);
  weapon->SetAttackModifiers(_start->DamageScale, _start->HitData);
  if (auto ranged = weapon.As<RangedWeapon>()) ranged->OnShot({&attacker, &PlayerAttacker::FireShotEvent});
  attacker.FaceTarget();
}

void PlayerAttacker::Swing::Close(Ref<Weapon> weapon) {
  if (!weapon) return;
  // A hit event may come without an attack event before it. The blade then was never opened, so
  // its price is taken here; if it has paid already, PayFor does nothing.
  if (std::erase(_open, weapon) == 0) PayFor(*weapon);
  const Ref<Weapon> right = WeaponOrFist(Hand::Right);
  _attacker->FinishSwing(*weapon, weapon == right ? WeaponOrFist(Hand::Left) : right, _start->IsDoubleStrike);
}

void PlayerAttacker::Swing::Shoot() {
  const Ref<Weapon> weapon = _press.Weapon;
  if (!weapon) return;
  _attacker->FaceTarget();
  if (auto ranged = weapon.As<RangedWeapon>()) ranged->Shoot();
  // A free shot costs neither stamina nor mana, so this return must come before both payments.
  if (_isFree) return;
  const float scale = _press.AttackType == AttackType::Heavy ? HeavyStaminaScale : 1;
  _attacker->Spend(_attacker->AttackStaminaPrice(*weapon->Data(), weapon->Item(), scale), _press.IsExhausted);
  PayMana(*weapon);
}

// The second blade pays only what the pair costs beyond the first. If the first cost 10 and
// DoubleStrikeStaminaPrice gives 16 for both, the second pays 6; a joint price below 10 gives 0
// and no refund. Mana isn't shared in this way: each blade pays its own.
void PlayerAttacker::Swing::PayFor(Weapon& weapon) {
  if (weapon.Data()->IsRanged() || !AddUnique(_paid, Ref<Weapon>(&weapon))) return;  // shots are paid for in Shoot()

  // Attack() turns a special press into a Light one, so IsSpecial has to be tested too for the
  // heavier price.
  const float scale = _press.AttackType == AttackType::Heavy || _press.IsSpecial ? HeavyStaminaScale : 1;
  int price =
      _isFree || _press.IsCounterAttack ? 0 : _attacker->AttackStaminaPrice(*weapon.Data(), weapon.Item(), scale);
  if (_paid.size() == 1)
    _firstPrice = price;
  else
    price = std::max(_attacker->_player->Stats().DoubleStrikeStaminaPrice(_firstPrice, price) - _firstPrice, 0);
  _attacker->Spend(price, _press.IsExhausted);
  if (!_isFree) PayMana(weapon);
}

void PlayerAttacker::Swing::PayMana(const Weapon& weapon) const {
  _attacker->_player->ManaPool().TakeDamage(weapon.Data()->CalculateManaPrice(weapon.Item()));
}
