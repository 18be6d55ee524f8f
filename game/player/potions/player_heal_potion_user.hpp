// Drinks from the potion at the hero's belt, while his legs walk on.
#pragma once
#include "engine/assets/asset_ref.hpp"

class AudioEffect;
class HealPotionData;
class Player;

class PlayerHealPotionUser : public Component {
 public:
  Event<> Sipped;  // he has begun a sip, which heals when he swallows

  void Use();  // if he is drinking already, schedules one more sip

  Transform& PotionPosition() const { return *_potionPosition; }  // where his hand holds the flask

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ptr<HealPotionData> PotionWithSip() const;
  Task<> DrinkAsAction(Ptr<HealPotionData> potion);
  Task<> Drink(Ptr<HealPotionData> potion);
  Task<Ref<SceneObject>> TakeInHand(Ptr<HealPotionData> potion);
  Task<bool> Sip(Ptr<HealPotionData> potion);
  Task<> HealOverTime(float duration, float amount);

  Ref<::Player> _player;
  Ref<Transform> _potionPosition;
  AssetRef<AudioEffect> _usePotionSfxRef, _drinkPotionSfxRef, _healSfxRef;
  CancelSource _healing;
  bool _scheduled = false, _canSchedule = false;
};
