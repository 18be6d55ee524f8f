/*
 * Use starts a chain of coroutines: he reaches to his belt, takes a flask in hand, sips for as
 * long as more sips are asked for, and puts it back. Each sip spends its share of the potion first
 * and heals at the swallow, partly at once and partly through a detached task that outlasts the
 * drinking. Cleanup sits in Finally blocks, so an interruption at any step still puts the flask
 * away and ends the upper-body action.
 */
#include "game/player/potions/player_heal_potion_user.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"

REGISTER_TYPE(PlayerHealPotionUser);

namespace {
constexpr int Arms = PlayerMover::UpperLayer;
constexpr Name ReachToBelt = "Relax-Unsheath-R-Hips", FirstSip = "Relax-Drink1", SecondSip = "Relax-Drink2";
constexpr float SipTail = 0.5f;  // seconds: the next state begins this long before the end of a sip
}  // namespace

void PlayerHealPotionUser::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("potionPosition", _potionPosition, Fill::Required);
  f("usePotionSfx", _usePotionSfxRef);
  f("drinkPotionSfx", _drinkPotionSfxRef);
  f("healSfx", _healSfxRef);
}

void PlayerHealPotionUser::OnCreated() {
  _healing = CancelSource::Linked(this);
  // A fresh source takes the old one's place before the old one is cancelled. Healing under way
  // stops with his death, and later potions get a token that is still live.
  _player->Health()->Death.Add(
      this, [this](const DamageTakenEventArgs&) { std::exchange(_healing, CancelSource::Linked(this)).Cancel(); });
}

Ptr<HealPotionData> PlayerHealPotionUser::PotionWithSip() const {
  if (!_player->Equipment().IsInitialized()) return nullptr;
  const auto& slot = _player->Equipment().Potion();
  const Ptr<HealPotionData> potion = slot.Data().As<HealPotionData>().Get();
  return potion && potion->HasSip(slot.Item()) ? potion : nullptr;
}

void PlayerHealPotionUser::Use() {
  const auto potion = PotionWithSip();
  if (!potion || _player->IsStunned()) return;
  // _canSchedule is set while Drink runs, so the press that starts the drinking doesn't also order
  // a second sip. Being a flag, it holds one request however often he presses.
  if (_canSchedule) _scheduled = true;
  if (_player->Mover().TryBeginUpperBodyAction()) DrinkAsAction(potion).Detach();
}

Task<> PlayerHealPotionUser::DrinkAsAction(Ptr<HealPotionData> potion) {
  Finally end{[&] { _player->Mover().EndUpperBodyAction().Detach(); }};
  CharacterAnimator& animator = *_player->Animator();
  const auto reach =
      animator.Play({.Animation = ReachToBelt, .LockLayer = true, .CrossFade = 0, .TransitionToSelf = true}, Arms);
  // If the reach is interrupted before his hand gets to the belt, nothing is drunk or spent.
  if (co_await reach->WaitForEvent("WeaponSwitch")) co_await Drink(potion);
}

Task<> PlayerHealPotionUser::Drink(Ptr<HealPotionData> potion) {
  const Ref<PlayerEquipmentSlot> belt = &_player->Equipment().Potion(),
                                 hand = _player->Equipment().ActiveRightArmSlot();
  Ref<SceneObject> flask;
  // Set up before the flask exists and holding it by reference, so it also covers a cancellation
  // after the spawn.
  Finally putAway{[&] {
    _scheduled = _canSchedule = false;
    if (flask) flask->Destroy();
    for (auto slot : {belt, hand})
      if (slot) slot->Hider.TryDeactivate(this);
  }};
  // Set before the flask loads, so that presses during the wait count too.
  _canSchedule = true;
  flask = co_await TakeInHand(potion);
  // The flask on his belt and the weapon in his hand are hidden while he holds the spawned one.
  for (auto slot : {belt, hand})
    if (slot) slot->Hider.Activate(this);
  SoundManager::PlaySfx2D(_usePotionSfxRef).Detach();

  while (PotionWithSip() == potion) {  // it may have left his belt, even before the first sip
    if (!co_await Sip(potion)) co_return;
    // The request is used up after each sip, so a press during the second sip brings a third.
    if (!std::exchange(_scheduled, false)) break;
  }
  // Waiting for this event keeps the flask in his hand until it reaches the belt, where putAway
  // removes it.
  co_await _player->Animator()
      ->Play({.Animation = ReachToBelt, .LockLayer = true, .IgnoreLocked = true}, Arms)
      ->WaitForEvent("WeaponSwitch");
}

Task<Ref<SceneObject>> PlayerHealPotionUser::TakeInHand(Ptr<HealPotionData> potion) {
  // Without a model he drinks all the same, with no flask to see.
  if (!potion->DropPrefab().IsSet()) co_return nullptr;
  const Ref<SceneObject> flask = co_await Assets::Spawn(potion->DropPrefab().Key(), Place::Under(*_potionPosition));
  if (!flask) co_return nullptr;
  flask->Tf().SetLocalPose({}, {});
  flask->Tf().SetLocalScale(Vec3::One);
  flask->Add<TrackTransform>().Source = _potionPosition;
  flask->Tf().SetParent(&Tf());
  // Kinematic bodies aren't moved by gravity or collisions, which would pull the flask from his
  // hand.
  for (auto body : flask->FindAllBelow<RigidBody>()) body->SetKinematic(true);
  for (auto collider : flask->FindAllBelow<Collider>())
    collider->SetEnabled(false);  // a flask in his hand can't be picked up, and pushes nothing
  co_return flask;
}

// The sip leaves the flask as he lifts it, and heals when he swallows. Returns whether he drank it to the end.
Task<bool> PlayerHealPotionUser::Sip(Ptr<HealPotionData> potion) {
  CharacterAnimator& animator = *_player->Animator();
  // Held for the whole sip, so the amounts below come from the item he began to drink, even if the
  // slot changes meanwhile.
  const Ptr<IInventoryItem> item = _player->Equipment().Potion().Item();
  // Alternating the two states lets sips in a row each enter a new state.
  const Name state = animator.GetCurrentAnimation(Arms) == FirstSip ? SecondSip : FirstSip;
  const auto sip = animator.Play({.Animation = state, .LockLayer = true, .IgnoreLocked = true}, Arms);
  if (!sip->EntranceSuccess()) co_return false;
  // Spent before the swallow: a sip broken off before "Hit" costs its share and heals nothing.
  if (auto fill = item->Capacity()) fill->SetValue(std::max(fill->Value() - potion->SipShare(), 0.f));
  Sipped.RaiseGuarded();
  if (!co_await sip->WaitForEvent("Hit")) co_return false;

  SoundManager::PlaySfx2D(_drinkPotionSfxRef).Detach();
  _player->Health()->Heal(RoundToInt(potion->CalculateInstantHealAmount(item) * DungeonStatHooks::PotionHealScale));
  Assets::Spawn("HealingFx", Place::Under(_player->CoinsAttractPoint())).Detach();
  const float duration = potion->CalculateHealDuration(item);
  const float amount = potion->CalculateHealPerDuration(item) * DungeonStatHooks::PotionHealScale;
  if (duration > 0 && amount > 0) HealOverTime(duration, amount).Detach();
  // It returns half a second before the end, so the next state can blend in.
  co_return co_await sip->WaitForExitTime(SipTail);
}

Task<> PlayerHealPotionUser::HealOverTime(float duration, float amount) {
  SoundManager::PlaySfx2D(_healSfxRef).Detach();
  // Taken once at the start: after his death _healing is a new source, which would no longer stop
  // this task.
  const CancelToken lives = _healing;
  float due = 0;
  for (float left = duration; left > 0 && _player->Health()->IsAlive(); left -= float(Time::Delta())) {
    // Health is healed in whole points, so fractions are carried over. At 1.4 a frame, the first
    // three frames heal 1, 1 and 2 and carry 0.4, 0.8 and 0.2.
    due += float(Time::Delta()) * amount / duration;
    if (due > 1) {
      const int points = int(due);
      due -= float(points);
      _player->Health()->Heal(points);
    }
    co_await Wait::NextFrame(lives);
  }
}
