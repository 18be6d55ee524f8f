// The hero throws his shield. A copy flies, and the shield itself is away for a few seconds. Whom it hits first gives him
// mana and health, and his other skills are ready again.
#pragma once
#include "game/combat/damage/damage_pair.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/player/skills/player_skill_base.hpp"

class DefenseMastery_ShieldBash;
class PlayerEquipmentSlot;
class Projectile;
struct HitInfo;
struct WeaponInTurn;

class Skill_ShieldThrow : public PlayerSkillBase {
 public:
  static constexpr Name RightHandState = "shield_main_light_attack_01", LeftHandState = "shield_off_light_attack_01";
  static constexpr Name ThrownHiderId = "shield-throw";  // at the slot's Deactivator and Hider while the shield is away

  // The shield's damages by a factor, with the flat one added to its own kind.
  static std::vector<DamagePair> DamageOf(std::span<const DamagePair> shield, float factor, DamagePair flat);

  void OnDestroyed() override;  // all shields come back

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  Task<> ThrowShield(Player& hero, Callback<void()> onSuccess);
  static Task<bool> WaitForRelease(Ptr<ITransitionResult> state);
  void Throw(Player& hero, const WeaponInTurn& shield, const Projectile& projectile);
  static Vec3 CenterOf(const Weapon& shield);
  void OnHit(Player& hero, const HitInfo& hit, bool& rewarded);
  void Reward(Player& hero) const;
  Task<> KeepAway(Ref<PlayerEquipmentSlot> slot, float seconds);
  static void BringBack(Ref<PlayerEquipmentSlot> slot);

  int _throws = 0;
  std::vector<Ref<PlayerEquipmentSlot>> _awaySlots;
};

class DefenseMastery_ShieldBash : public ActiveMasteryNodeOf<MasteryTree::Defense, Skill_ShieldThrow> {
 public:
  DamagePair AdditionalFlatDamage() const { return AtCurrentLevel(_damage); }
  float ShieldDamagePercentage() const { return AtCurrentLevel(_shieldDamagePercentage, 1.f); }
  int ManaRestore() const { return AtCurrentLevel(_manaRestore); }
  float Speed() const { return _speed; }
  float GravityScale() const { return _gravityScale; }
  float PointBlankDistance() const { return _pointBlankDistance; }
  float AwayTime() const { return _awayTime; }

  int MaxLevel() const override { return int(_damage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<DamagePair> _damage;
  std::vector<float> _shieldDamagePercentage;
  std::vector<int> _manaRestore;
  float _speed = 20, _gravityScale = 0.5f, _pointBlankDistance = 2, _awayTime = 4;
};
