// Turns all that the hero has earned or wears into the numbers that he plays with.
#pragma once
#include <span>

#include "game/combat/health/health_base.hpp"
#include "game/core/ordered_event.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/modification.hpp"
#include "game/mechanics/mechanic_scaler.hpp"
#include "game/player/stats/cached_stat.hpp"
#include "game/player/stats/explanation/hero_stat_attributes.hpp"
#include "game/player/stats/explanation/hero_stat_sources.hpp"
#include "game/player/stats/stamina_action.hpp"

class AudioEffect;
struct Mastery;
struct MasterySkill;
class Player;
class WeaponData;

// Each number has one formula. If `sources` isn't null, the formula also records there where the number comes from; the
// value is the same, except that it then includes damage bonuses against single targets. The formulas of each section
// below have a file of their own.
class PlayerStats : public Component {
 public:
  using Sources = HeroStatSources*;

  static constexpr float MaxStatValue = 200;  // the attribute value at which its damage scale reaches the maximum
  static constexpr int AttributeStart = 4, AttributePerPoint = 4;
  static constexpr int The_BaseHealth = 100, The_BaseStamina = 25, The_BaseMana = 25, The_BaseEnergyShield = 0;
  static constexpr int AscensionIncrease_BaseHealth = 50, AscensionIncrease_BaseStamina = 20,
                       AscensionIncrease_BaseMana = 20;
  static constexpr float BaseStaminaRegenPerSec = 30, BaseStaminaRegenDelay = 1.5f;
  static constexpr float BaseManaRegenPerSec = 0.02f, BaseEnergyShieldRegenPerSec = 0.1f;
  static constexpr float BaseArmourEfficiency = 0.66f, MaxArmourEfficiency = 0.9f;
  // The masses at which middle and heavy load begin. Strength raises each from its first number to its second.
  static constexpr RangedFloat CaryWeightMiddleRange{15, 25}, CaryWeightHeavyRange{25, 40};

  // ---- Where mechanics take effect. Handlers end with their owner, but factors apply until they are removed.

  ExtraValuesCollection OutgoingDamageScaler{this};  // factors of the damage that the hero deals; exhaustion sets one
  MechanicScaler DamageDealtScaler;
  MechanicScaler WeaponDamageDealtScaler;  // only with the weapon that carries the mechanic
  TargetMechanicScaler TargetDamageDealtScaler;
  MechanicScaler& StaminaPriceScaler(StaminaAction action) { return _staminaPriceScalers[action]; }
  MechanicScaler& WeaponStaminaPriceScaler(StaminaAction action) { return _weaponStaminaPriceScalers[action]; }

  // Raised for hits on the hero, after his guard and before energy shield and armour; DamageNegations comes first.
  Event<DamageValidationEventArgs&> DamageNegations;
  OrderedEvent<DamageValidationEventArgs&> DamageTakenValidation;

  struct RunModification {
    std::shared_ptr<const IModification> Modification;
    LocString Name;
  };
  void SetRunModifications(std::vector<RunModification> modifications = {});  // those of a dungeon run

  // Sets the sizes and rates of the pools. Changes of attributes, gear, sets and masteries call it in the next frame.
  void ApplyStats();
  Event<> Applied;

  // ---- Modifications of gear, sets and the run.

  struct ModifyOptions {
    std::optional<float> Base;  // percentages are taken of this, by default of the value itself
    std::optional<float> Min, Max;
  };
  template <class T> using Where = std::type_identity_t<FunctionRef<bool(const T&)>>;

  // `CalculateModified<GoldFindModification>(1)`, `CalculateModified<RollDistanceModification>(1, {.Min = 0})`
  template <class T> float CalculateModified(float value, const ModifyOptions& options = {}, Sources sources = nullptr,
                                             Where<T> where = nullptr) const {
    return Modified(value, options, sources, Matching<T>(where));
  }
  template <class T>
  int CalculateModifiedInt(int value, const ModifyOptions& options = {}, Sources sources = nullptr) const {
    return RoundToInt(CalculateModified<T>(float(value), options, sources));
  }
  template <class T> bool HasModification(Where<T> where = nullptr) const {  // ignores modifications of the dungeon run
    return HasMatching(Matching<T>(where));
  }

  // Records a value on the line of the slot or set that carries the mechanic, and returns it.
  float MechanicSource(const UniqueMechanic& mechanic, Sources sources, float value,
                       const std::optional<HeroStatTerm>& term = {}, HeroStatSourceOp op = HeroStatSourceOp::Add,
                       const LocString& detail = {}) const;

  // ---- Attributes and pools. A preview counts the attribute points that aren't confirmed yet.

  int Vitality() const { return _vitality; }
  int Endurance() const { return _endurance; }
  int Strength() const { return _strength; }
  int Dexterity() const { return _dexterity; }
  int Intelligence() const { return _intelligence; }
  int VitalityPreview() const { return AttributeFormula(HeroAttribute::Vitality, true); }
  int EndurancePreview() const { return AttributeFormula(HeroAttribute::Endurance, true); }
  int StrengthPreview() const { return AttributeFormula(HeroAttribute::Strength, true); }
  int DexterityPreview() const { return AttributeFormula(HeroAttribute::Dexterity, true); }
  int IntelligencePreview() const { return AttributeFormula(HeroAttribute::Intelligence, true); }
  bool HasPendingPoints() const;

  int Health() const { return _health; }
  int Stamina() const { return _stamina; }
  int Mana() const { return _mana; }
  int EnergyShield() const { return _energyShield; }
  int HealthPreview() const { return HealthFormula(VitalityPreview(), StrengthPreview()); }
  int StaminaPreview() const { return StaminaFormula(EndurancePreview(), DexterityPreview(), StrengthPreview()); }
  int ManaPreview() const { return EnergyFormula(IntelligencePreview()); }
  int EnergyShieldPreview() const { return EnergyShieldFormula(IntelligencePreview()); }
  int BaseHealth(Sources sources = nullptr) const;
  int BaseStamina(Sources sources = nullptr) const;
  int BaseMana(Sources sources = nullptr) const;
  int BaseEnergyShield(Sources sources = nullptr) const;
  static int HealthFromAttributes(int vitality, int strength, Sources sources = nullptr);
  static int StaminaFromAttributes(int endurance, int dexterity, Sources sources = nullptr);

  float RegenHealthPerSec() const { return _regenHealthPerSec; }
  float RegenManaPerSec() const { return _regenManaPerSec; }
  float RegenEnergyShieldPerSec() const { return _regenEnergyShieldPerSec; }

  // ---- Load. A tier is 0 (light), 1 or 2 (heavy); strength raises the limits of the weight tiers, never those of the
  // mass tiers.

  float TotalMass() const { return _totalMass; }  // as of the last ApplyStats
  float CaryWeightMiddle() const { return _caryWeightMiddle; }
  float CaryWeightHeavy() const { return _caryWeightHeavy; }
  float CaryWeightMiddlePreview() const { return CarryLimitFormula(CaryWeightMiddleRange, StrengthPreview()); }
  float CaryWeightHeavyPreview() const { return CarryLimitFormula(CaryWeightHeavyRange, StrengthPreview()); }
  static float StrengthCarryLimit(RangedFloat range, int strength);

  static int WeightTier(float mass, float middle, float heavy) { return mass >= heavy ? 2 : mass >= middle ? 1 : 0; }
  int EquipLoadTier() const { return WeightTier(_totalMass, CaryWeightMiddle(), CaryWeightHeavy()); }
  int GearMassTier() const {
    return WeightTier(_totalMass, CaryWeightMiddleRange.MinValue, CaryWeightHeavyRange.MinValue);
  }
  bool IsLightWeight() const { return EquipLoadTier() == 0; }
  bool IsMiddleWeight() const { return EquipLoadTier() >= 1; }  // or heavier
  bool IsHeavyWeight() const { return EquipLoadTier() == 2; }
  bool IsLightMass() const { return GearMassTier() == 0; }
  bool IsMiddleMass() const { return GearMassTier() >= 1; }  // or heavier
  bool IsHeavyMass() const { return GearMassTier() == 2; }
  template <class T> T GetLiftWeightBased(T light, T middle, T heavy) const {
    return ByTier(EquipLoadTier(), light, middle, heavy);
  }
  template <class T> T GetMassBased(T light, T middle, T heavy) const {
    return ByTier(GearMassTier(), light, middle, heavy);
  }

  float MovementSpeed() const { return _movementSpeed; }
  float RollDistanceScale(Sources sources = nullptr) const;

  // ---- Damage dealt.

  struct Blow {  // the target and the weapon, if they are known
    const HealthBase* Target = nullptr;
    const WeaponData* Weapon = nullptr;
  };
  // Return what an amount of damage grows to: piercing damage by dexterity, other physical damage by strength, and all
  // damage by mechanics.
  float CalculateDamage(DamageType type, float damage, const Blow& blow, Sources sources = nullptr) const;
  float CalculatePhysicalDamage(float damage, const Blow& blow, Sources sources = nullptr) const;
  float CalculatePiercingDamage(float pierce, const Blow& blow, Sources sources = nullptr) const;
  float CalculateElementalDamage(float damage, const Blow& blow, Sources sources = nullptr) const;  // or magical
  float ScaleByMechanicsAndEffects(float damage, float resultDamage, const Blow& blow, Sources sources = nullptr) const;
  // Returns the average damage of the weapons in hand.
  float CalculateAverageDamage(DamageType type, bool preview = false, Sources sources = nullptr) const;

  static float StrengthDamageScale(int strength) { return DamageScaleOf(HeroAttribute::Strength, strength); }
  static float PierceDamageScale(int dexterity) { return DamageScaleOf(HeroAttribute::Dexterity, dexterity); }
  static int StrengthDamageBonus(int strength) { return DamageBonusOf(HeroAttribute::Strength, strength); }
  static int PierceDamageBonus(int dexterity) { return DamageBonusOf(HeroAttribute::Dexterity, dexterity); }

  float ShootAccuracy() const { return _shootAccuracy; }
  float HeadShotChance() const { return HeadShotChanceFormula(ShootAccuracy()); }
  static float HeadShotChanceFormula(float accuracy, Sources sources = nullptr);

  // ---- Protection.

  using ArmourMap = Table<DamageType, float>;
  const ArmourMap& ArmourByDamageType() const { return _armourByDamageType; }
  float AverageArmour() const { return _averageArmour; }
  float AddArmourEfficiency() const { return _addArmourEfficiency; }  // added to the efficiency of the hit piece
  float AddArmourEfficiencyPreview() const { return AddArmourEfficiencyFormula(DexterityPreview()); }
  float ArmourEfficiencyFormula(bool preview = false, Sources sources = nullptr) const;
  static float ArmourHitChance(bool isBody, int armourSlots) { return (isBody ? 2.f : 1.f) / float(armourSlots + 1); }
  float ResistOf(DamageType type, Sources sources = nullptr) const;
  float GlassSunDamageTakenScale() const;

  float Thorns(const IEquipmentSlot* hitSlot) const;
  static float SelfThorns(const IEquipmentSlot* slot);
  float ShieldThornsShare(const WeaponData* shield, Sources sources = nullptr) const;  // of a blocked hit's full damage

  // ---- Prices.

  float StaminaPrice(StaminaAction action, float price, const WeaponData* weapon = nullptr,
                     Sources sources = nullptr) const;
  float StaminaSpent(float price, Sources sources = nullptr) const;  // what the pool really loses for a price
  bool HasStaminaPriceScale(StaminaAction action) const;
  int DoubleStrikeStaminaPrice(int first, int second, Sources sources = nullptr) const;  // of both weapons
  float DoubleStrikePriceScale() const;                                                  // 0 without TwinRhythm
  float SprintStaminaCostScale() const { return _sprintStaminaCostScale; }
  int SprintStaminaPerPoint() const { return RoundToInt(StaminaSpent(1)); }
  float SkillCooldownScale(Sources sources = nullptr) const;
  float SkillCooldown(float duration) const { return duration * SkillCooldownScale(); }

  // ---- For the stats window.

  float HeroStatValue(HeroStat stat, bool preview = false, Sources sources = nullptr) const;
  HeroStatSources RecordHeroStat(HeroStat stat) const;
  HeroStatSources ExplainHeroStat(HeroStat stat) const;                               // without lines that add 0
  void ExplainHeroStat(HeroStat stat, std::vector<HeroStatSources>& sections) const;  // adds related stats, too
  HeroStatAttributes HeroStatAttributesOf(HeroStat stat, HeroStatAttributeMap& known) const;
  static bool IsHeroStatShown(HeroStat stat);
  std::string CheckHeroStatSources() const;  // a report for developers: whether the explanations add up

  PlayerStats();
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  // Start-up and levels.
  void AddValidations();
  void WatchSave();
  Task<> WatchGear();
  void WatchMastery(Mastery& mastery);
  void WatchMasterySkill(MasterySkill& skill);
  void OnInputChanged();
  void OnExperienceChanged(const ObservablePropertyChangedEventArgs<int>& change);
  Task<> CelebrateLevel(int level);

  // Modifications.
  using Match = FunctionRef<bool(const IModification&)>;
  template <class T> static auto Matching(Where<T> where) {
    return [where](const IModification& any) {
      const T* modification = As<const T>(&any);
      return modification && (!where || where(*modification));
    };
  }
  float Modified(float value, const ModifyOptions& options, Sources sources, Match matches) const;
  bool HasMatching(Match matches) const;
  float ApplyScale(const UniqueMechanic& mechanic, float value, float scale, Sources sources) const;
  float ApplyScaler(const MechanicScaler& scaler, float value, Sources sources) const;
  float ApplyWeaponScaler(const MechanicScaler& scaler, float value, const WeaponData* weapon, Sources sources) const;
  float ApplyTargetScaler(float value, const Blow& blow, Sources sources) const;

  // Attributes and pools.
  int AttributeFormula(HeroAttribute attribute, bool preview = false, Sources sources = nullptr) const;
  int AttributeOf(HeroAttribute attribute, bool preview) const;
  int HealthFormula(int vitality, int strength, Sources sources = nullptr) const;
  int StaminaFormula(int endurance, int dexterity, int strength, Sources sources = nullptr) const;
  int EnergyFormula(int intelligence, Sources sources = nullptr) const;
  int EnergyShieldFormula(int intelligence, Sources sources = nullptr) const;
  float HealthRegenFormula(Sources sources = nullptr) const;
  float StaminaRegenFormula(Sources sources = nullptr) const;
  float EnergyRegenFormula(Sources sources = nullptr) const;
  float EnergyShieldRegenFormula(Sources sources = nullptr) const;

  // Load.
  template <class T> static T ByTier(int tier, T light, T middle, T heavy) {
    return tier == 1 ? middle : tier == 2 ? heavy : light;
  }
  float TotalMassFormula(Sources sources = nullptr) const;
  float CarryLimitFormula(RangedFloat range, int strength, Sources sources = nullptr) const;
  int EquipLoadOf(bool preview, Sources sources) const;
  int GearMassOf(Sources sources) const;
  float MovementSpeedFormula(Sources sources = nullptr) const;

  // Damage dealt.
  static float DamageScaleOf(HeroAttribute attribute, int value, Sources sources = nullptr);
  static int DamageBonusOf(HeroAttribute attribute, int value, Sources sources = nullptr);
  float AttributeDamage(HeroAttribute attribute, bool preview, float damage, const Blow& blow, Sources sources) const;
  float DamageOfType(DamageType type, bool preview, float damage, const Blow& blow, Sources sources) const;
  float WeaponDamage(const WeaponData& weapon, IEquipmentSlot* slot, DamageType asked, bool preview,
                     Sources sources) const;
  float DamageDealtOf(DamageType type, bool preview, Sources sources) const;
  float ShootAccuracyFormula(int dexterity, Sources sources = nullptr) const;

  // Protection.
  ArmourMap CalculateArmourByDamageType(DamageType explained = {}, Sources sources = nullptr) const;
  float ArmourOf(DamageType type, Sources sources) const;
  float AverageArmourOf(Sources sources = nullptr) const;
  float AddArmourEfficiencyFormula(int dexterity, Sources sources = nullptr) const;
  float DamageTakenOf(Sources sources) const;
  float BlockOf(Sources sources) const;
  float ShieldReflectOf(Sources sources) const;
  float ThornsFormula(Sources sources) const;
  static int FloorModifiersOf(Sources sources);
  void ResistStun(DamageValidationEventArgs& hit) const;
  void ValidateDamageTaken(DamageValidationEventArgs& hit) const;

  // Prices.
  IEquipmentSlot* AttackingWeaponSlot() const;
  IEquipmentSlot* PairedWeaponSlot(const IEquipmentSlot& slot) const;
  float AttackStaminaCostOf(const IEquipmentSlot& slot, float scale, Sources sources) const;
  float AttackStaminaCostOf(Sources sources) const;
  float SprintStaminaCostOf(Sources sources) const;
  float BlockStaminaCostOf(Sources sources) const;
  bool IsDoubleStrikeCostShown() const;
  bool IsAttackStaminaReducedByMasteries() const;

  // The window.
  float Compute(HeroStat stat, bool preview, Sources sources) const;
  std::optional<float> CachedValue(HeroStat stat) const;
  bool HasMechanicInfo(HeroStat stat) const;
  std::vector<HeroStat> RelatedStats(HeroStat stat) const;

  Ref<Player> _player;
  AssetRef<Template> _levelUpVfx;
  AssetRef<AudioEffect> _levelUpSfxRef;
  float _lightMassMovementSpeed = 1.1f, _middleMassMovementSpeed = 1, _heavyMassMovementSpeed = 0.95f;

  float _totalMass = 0;
  Table<StaminaAction, MechanicScaler> _staminaPriceScalers, _weaponStaminaPriceScalers;
  std::vector<RunModification> _runModifications;

  // Points, levels, gear, mechanics and the run change seldom, so a change of any of them marks every stat as dirty.
  ICachedStat _inputs{this};
  CachedStat<int> _vitality, _endurance, _strength, _dexterity, _intelligence;
  CachedStat<int> _health, _stamina, _mana, _energyShield;
  CachedStat<float> _regenHealthPerSec, _regenManaPerSec, _regenEnergyShieldPerSec;
  CachedStat<float> _caryWeightMiddle, _caryWeightHeavy, _movementSpeed, _shootAccuracy, _addArmourEfficiency;
  CachedStat<ArmourMap> _armourByDamageType;
  CachedStat<float> _averageArmour, _sprintStaminaCostScale;
};
