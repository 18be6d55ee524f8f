// The definition of a kind of weapon or shield, and the numbers of a single item of that kind.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/equipment/armour_data.hpp"

class DualStanceMoves;
class HeroStatSources;
class IEquipmentSlot;

// Methods that take a Ref<IInventoryItem> accept null.
class WeaponData : public EquipmentData, public IDurabilitySettings {
 public:
  enum class Hand { Right, Left };
  enum class AttackType { Light, Heavy };  // hits of melee weapons carry it as a tag
  enum class SecondarySlotPositions { Default, Belt, BackDown, BackUp };
  using Names = std::span<const ::Name>;

  // What kind it is.
  bool IsBow() const { return IsA(ItemCategory::Bow); }
  bool IsStaff() const { return IsA(ItemCategory::Staff); }
  bool IsWand() const { return IsA(ItemCategory::Wand); }
  bool IsShield() const { return IsA(ItemCategory::Shield); }
  bool IsDagger() const { return IsA(ItemCategory::Dagger); }
  bool IsSword() const { return IsA(ItemCategory::Sword); }
  bool IsShortSword() const { return IsA(ItemCategory::ShortSword); }
  bool IsSpear() const { return IsA(ItemCategory::Spear); }
  bool IsMace() const { return IsA(ItemCategory::Mace); }
  bool IsAxe() const { return IsA(ItemCategory::Axe); }
  // Staffs and wands count as ranged along with bows, so a caller that needs a real bow has to ask
  // IsBow() instead.
  bool IsRanged() const { return IsBow() || IsStaff() || IsWand(); }
  // All three conditions must hold. A sword that takes both hands and has _isUpHand false passes,
  // while the same sword with _isUpHand true fails, as does a spear or an axe.
  bool IsLightTwoHanded() const { return _isThoHandedOnly && !_isUpHand && IsSword(); }

  // How it is held.
  bool IsUpHand() const { return _isUpHand; }  // its bearer uses the "HandUp" animation states
  bool IsCurvedBlade() const { return _isCurvedBlade; }
  bool IsThoHandedOnly() const { return _isThoHandedOnly; }
  Hand PrimaryHand() const { return _primaryHand; }
  bool CanUseInSecondaryHand() const { return _canUseInSecondaryHand; }
  SecondarySlotPositions SecondarySlotPosition() const { return _secondarySlotPosition; }  // while it isn't in use
  const std::string& WeaponSlotTag() const { return _weaponSlotTag; }
  const std::string& ShieldSlotTag() const { return _shieldSlotTag; }

  // How it strikes.
  bool CanDealMultipleDamage() const { return _canDealMultipleDamage; }  // one swing can hurt several targets
  bool RecoilOnEnvHitLight() const { return _recoilOnEnvHitLight; }
  bool RecoilOnEnvHitHeavy() const { return _recoilOnEnvHitHeavy; }
  bool RecoilOnAttackBlocked() const { return _recoilOnAttackBlocked; }
  bool UseFallbackAttacker() const { return _useFallbackAttacker; }
  float HitStopDuration() const;

  // Its moves, as names of animation states: chains, and single ones. Any of them may be empty.
  Names AttackAnimations(Hand hand, AttackType type) const;
  // These lists are returned as views into the vectors of this object, not as copies. A view must
  // not outlive the weapon data, nor be used after its vector has been changed.
  Names RightHandAttackAnimations() const { return _rightHandAttackAnimations; }
  Names LeftHandAttackAnimations() const { return _leftHandAttackAnimations; }
  Names HeavyRightHandAttackAnimations() const { return _heavyRightHandAttackAnimations; }
  Names HeavyLeftHandAttackAnimations() const { return _heavyLeftHandAttackAnimations; }
  ::Name RightHandRunAttackAnimation() const { return _rightHandRunAttackAnimation; }
  ::Name LeftHandRunAttackAnimation() const { return _leftHandRunAttackAnimation; }
  ::Name RightHandRollAttackAnimation() const { return _rightHandRollAttackAnimation; }
  ::Name LeftHandRollAttackAnimation() const { return _leftHandRollAttackAnimation; }
  ::Name RightHandStepBackAttackAnimation() const { return _rightHandStepBackAttackAnimation; }
  ::Name LeftHandStepBackAttackAnimation() const { return _leftHandStepBackAttackAnimation; }
  // The two right-hand times also serve the left hand when it has none of its own, so changing one
  // of them can change both hands.
  float AnimationExitTimeRightHand() const { return _animationExitTime; }
  float HeavyAnimationExitTimeRightHand() const { return _heavyAnimationExitTime; }
  // Only an unset time falls back to the right hand's. With 0.1 on the right, an unset left gives
  // 0.1, while a left time set to 0 stays 0.
  float AnimationExitTimeLeftHand() const { return _animationExitTimeLeftHand.value_or(_animationExitTime); }
  // Falls back to the heavy time of the right hand, not to the light time of the left one.
  float HeavyAnimationExitTimeLeftHand() const {
    return _heavyAnimationExitTimeLeftHand.value_or(_heavyAnimationExitTime);
  }
  std::span<const AnimationTags> AnimationsTags() const { return _animationsTags; }
  // Returns the tags by value, so the result stays usable even if the list behind AnimationsTags()
  // changes later.
  AnimationTags TagsOf(::Name animation) const;  // empty if the animation has none
  // Follows the link for one step only: if the other weapon borrows its finishers as well, that
  // second link is ignored. Without a link the weapon is its own source, so callers get a valid
  // reference and needn't test for null.
  const WeaponData& FinisherWeapon() const { return _finishersOf ? *_finishersOf : *this; }
  // Inside this class the plain name means this method, so the type has to be written with the
  // leading colons. The same goes for Name and ItemCategory.
  Ref<::DualStanceMoves> DualStanceMoves() const { return _dualStanceMoves; }

  // Damage.
  std::span<const DamagePair> BaseDamage() const { return _baseDamage; }
  float HeavyDamageScaler() const { return _heavyDamageScaler; }
  // These values are from before wear. Callers that want the damage of a worn item go through
  // GetDamageReducedByDurability.
  std::vector<DamagePair> CalculateModifiedDamage(Ref<IInventoryItem> item) const;
  std::vector<DamagePair> CalculateOnlyBaseModifiedDamage(Ref<IInventoryItem> item) const;  // without added damages
  // The list is taken by value, so a caller can pass a temporary, or keep its own list as it was.
  static std::vector<DamagePair> GetDamageReducedByDurability(std::vector<DamagePair> damages,
                                                              Ref<IInventoryItem> item);  // lowers physical damage only
  // Modifiers come first and wear second, so wear also acts on the physical damage that the
  // modifiers contribute. With 30 physical and 10 fire damage on a worn item, only the 30 can
  // fall.
  std::vector<DamagePair> GetDamageReducedByDurability(Ref<IInventoryItem> item) const {
    return GetDamageReducedByDurability(CalculateModifiedDamage(item), item);
  }

  // Defence.
  std::span<const DamagePair> BaseArmour() const { return _baseArmour; }
  std::vector<DamagePair> CalculateModifiedArmour(Ref<IInventoryItem> item) const;
  // Returns ArmourValue and not DamagePair, so the result can't be swapped with that of
  // CalculateModifiedArmour. The tooltip starts from the latter and hands the item to the stat
  // helpers.
  std::vector<ArmourValue> GetArmourReducedByDurability(Ref<IInventoryItem> item) const;
  float BaseBlockingDamageReduction() const { return _blockingDamageReduction; }
  // Depends on the item alone, before wear. BlockDamageReduction is the one that takes a slot and
  // the hero's stat sources.
  float CalculateModifiedBlockingDamageReduction(Ref<IInventoryItem> item) const;
  float BlockDamageReduction(const IEquipmentSlot& slot, HeroStatSources* sources = nullptr) const;  // after wear
  int BlockingStaminaPrice() const { return _blockingStaminaPrice; }

  // Prices of an attack.
  int BaseStaminaPrice() const { return _staminaPrice; }
  int BaseManaPrice() const { return _manaPrice; }
  // Keeps the fraction, while CalculateStaminaPrice returns a whole number. Further arithmetic on
  // a price should start here, so that it isn't rounded twice.
  float ModifiedStaminaPrice(Ref<IInventoryItem> item) const;
  int CalculateStaminaPrice(Ref<IInventoryItem> item) const;
  // Works on a price that is passed in, not on an item, so the caller chooses which price the
  // masteries act on. The sources may be left out.
  float MasteryStaminaPrice(float stamina, HeroStatSources* sources = nullptr) const;
  int CalculateReducedStaminaPrice(Ref<IInventoryItem> item) const;
  // The tooltip uses this to decide whether to show the price alone or together with the reduced
  // one.
  bool IsStaminaPriceReducedByMasteries() const;
  int CalculateManaPrice(Ref<IInventoryItem> item) const;

  ModificationList CollectModifications(Ref<IInventoryItem> item) const override;
  void InitializeBaseModifiers(IInventoryItem& item, RandomStream* rnd) override;
  void AddOrUpdateLevelUpModifiers(IInventoryItem& item) const override;
  // Both overrides name EquipmentData explicitly. Without that, each would call itself without
  // end. Being final, they can't be changed by a class that derives from this one.
  int BaseDurability() const final { return EquipmentData::BaseDurability(); }
  int CalculateDurability(Ref<IInventoryItem> item) const final { return EquipmentData::CalculateDurability(item); }

  // The tooltip (weapon_stat_lines.cpp).
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  // Gives only the damage lines. GetLocalizedStats puts them after the headlines, and they can
  // also be used without the rest of the tooltip.
  StatLines DrawDamages(IInventoryItem& item) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  // The leading colons pick the type, because the inherited method of the same name hides it here.
  // The category itself decides what it belongs to, so the questions above hold no list of their
  // own.
  bool IsA(::ItemCategory category) const { return ItemCategory().Is(category); }
  std::vector<DamagePair> ModifyDamage(Ref<IInventoryItem> item, bool withAdditions) const;
  // Tested before RolledManaRegeneration is asked, so that other weapons get no line about mana.
  bool RegeneratesMana() const;
  float RolledManaRegeneration(IInventoryItem& item) const;
  StatLines ShieldHeadlines(IInventoryItem& item) const;
  StatLines WeaponHeadlines(IInventoryItem& item) const;

  bool _canDealMultipleDamage = true, _isUpHand = false, _isCurvedBlade = false, _isThoHandedOnly = false;
  Hand _primaryHand = Hand::Right;
  bool _canUseInSecondaryHand = true;
  bool _recoilOnEnvHitLight = true, _recoilOnEnvHitHeavy = false, _recoilOnAttackBlocked = true;
  bool _useFallbackAttacker = true;
  float _animationExitTime = 0.1f, _heavyAnimationExitTime = 0.1f;
  // Empty means that the left hand uses the right hand's time, which is different from a time of
  // 0.
  std::optional<float> _animationExitTimeLeftHand, _heavyAnimationExitTimeLeftHand;
  std::vector<::Name> _rightHandAttackAnimations, _leftHandAttackAnimations;
  std::vector<::Name> _heavyRightHandAttackAnimations, _heavyLeftHandAttackAnimations;
  ::Name _rightHandRunAttackAnimation, _leftHandRunAttackAnimation;
  ::Name _rightHandRollAttackAnimation, _leftHandRollAttackAnimation;
  ::Name _rightHandStepBackAttackAnimation, _leftHandStepBackAttackAnimation;
  // Null for a weapon that has its own finishers.
  Ref<WeaponData> _finishersOf;
  Ptr<::DualStanceMoves> _dualStanceMoves;
  float _heavyDamageScaler = 1.5f;
  std::vector<DamagePair> _baseDamage;
  // With no mana price set, the base price is 0, and the tooltip leaves out its mana line as long
  // as the calculated price is 0 too.
  int _staminaPrice = 7, _manaPrice = 0;
  float _blockingDamageReduction = 0.5f;
  int _blockingStaminaPrice = 10;
  std::vector<DamagePair> _baseArmour;
  SecondarySlotPositions _secondarySlotPosition = SecondarySlotPositions::Default;
  std::string _weaponSlotTag, _shieldSlotTag;
  std::vector<DamageResist> _damageScalers;
  RangedFloat _manaRegenerationPerSecond;
  std::vector<AnimationTags> _animationsTags;
};
