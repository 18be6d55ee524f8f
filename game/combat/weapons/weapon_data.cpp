/*
 * Turns a weapon's definition and the modifiers of one item into the numbers used in play: damage,
 * armour, blocking and prices. Most calculations start from a base field and apply what
 * CollectModifications() gathers from the item. Wear comes as a separate step after that, and
 * mastery discounts apply to stamina alone. The definition is shared between items, so results are
 * returned and not stored here; only rolled values and level-up modifiers are written, and those
 * go into the item.
 */
#include "game/combat/weapons/weapon_data.hpp"

#include "engine/data/checker.hpp"
#include "game/combat/damage/added_damage.hpp"
#include "game/items/equipment/i_equipment.hpp"
#include "game/items/modifiers/level_up_modifiers.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/masteries/hunting/hunting_mastery_data.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/masteries/warfare/dual_stance_tables.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(WeaponData);

namespace {
namespace Record = HeroStatSourcesRecording;
// InitializeBaseModifiers() stores the roll under this name, and RolledManaRegeneration() reads it
// back.
constexpr std::string_view ManaRegenBase = "ManaRegenBase";

bool HasModifiers(Ref<IInventoryItem> item) { return item && item->Modifiers(); }

// Gives null if the tree doesn't cover the weapon, can't be had or isn't active, so callers need a
// single check.
template <class Tree> Ptr<Tree> ActiveTree(bool coversWeapon) {
  auto tree = coversWeapon ? Facade::GetMasteryData<Tree>() : nullptr;
  return tree && tree->IsActive() ? tree : nullptr;
}

// Calls visit(roots, shareOfARoot) for each active mastery tree that lowers the weapon's stamina price.
template <class F> void ForEachDiscount(const WeaponData& weapon, F visit) {
  // The groups are tested independently. A weapon that fits two of them is visited twice, and its
  // discounts compound.
  if (auto tree = ActiveTree<HuntingMasteryData>(weapon.IsBow() || weapon.IsSpear()))
    visit(tree->Mastery, &HuntingMastery::ReduceHuntingWeaponsRequirements);
  if (auto tree = ActiveTree<SpiritMasteryData>(weapon.IsStaff() || weapon.IsWand()))
    visit(tree->Mastery, &SpiritMastery::ReduceMagicEquipmentRequirements);
  if (auto tree = ActiveTree<WarfareMasteryData>(WarfareMasteryData::IsOneHandedMelee(&weapon)))
    visit(tree->Mastery, &WarfareMastery::OneHandedStaminaPrice);
}
}  // namespace

void WeaponData::Describe(Fields& f) {
  EquipmentData::Describe(f);
  f("canDealMultipleDamage", _canDealMultipleDamage);
  f("isUpHand", _isUpHand);
  f("isCurvedBlade", _isCurvedBlade);
  f("isThoHandedOnly", _isThoHandedOnly);
  f("primaryHand", _primaryHand);
  f("canUseInSecondaryHand", _canUseInSecondaryHand);
  f("recoilOnEnvHitLight", _recoilOnEnvHitLight);
  f("recoilOnEnvHitHeavy", _recoilOnEnvHitHeavy);
  f("recoilOnAttackBlocked", _recoilOnAttackBlocked);
  f("useFallbackAttacker", _useFallbackAttacker);
  f("animationExitTime", _animationExitTime);
  f("heavyAnimationExitTime", _heavyAnimationExitTime);
  f("animationExitTimeLeftHand", _animationExitTimeLeftHand);
  f("heavyAnimationExitTimeLeftHand", _heavyAnimationExitTimeLeftHand);
  f("rightHandAttackAnimations", _rightHandAttackAnimations);
  f("leftHandAttackAnimations", _leftHandAttackAnimations);
  f("heavyRightHandAttackAnimations", _heavyRightHandAttackAnimations);
  f("heavyLeftHandAttackAnimations", _heavyLeftHandAttackAnimations);
  f("rightHandRunAttackAnimation", _rightHandRunAttackAnimation);
  f("leftHandRunAttackAnimation", _leftHandRunAttackAnimation);
  f("rightHandRollAttackAnimation", _rightHandRollAttackAnimation);
  f("leftHandRollAttackAnimation", _leftHandRollAttackAnimation);
  f("rightHandStepBackAttackAnimation", _rightHandStepBackAttackAnimation);
  f("leftHandStepBackAttackAnimation", _leftHandStepBackAttackAnimation);
  f("finishersOf", _finishersOf);
  f("dualStanceMoves", _dualStanceMoves);
  f("heavyDamageScaler", _heavyDamageScaler);
  f("baseDamage", _baseDamage);
  f("staminaPrice", _staminaPrice);
  f("manaPrice", _manaPrice);
  f("blockingDamageReduction", _blockingDamageReduction);
  f("blockingStaminaPrice", _blockingStaminaPrice);
  f("baseArmour", _baseArmour);
  f("secondarySlotPosition", _secondarySlotPosition);
  f("weaponSlotTag", _weaponSlotTag);
  f("shieldSlotTag", _shieldSlotTag);
  f("damageScalers", _damageScalers);
  f("manaRegenerationPerSecond", _manaRegenerationPerSecond);
  f("animationsTags", _animationsTags);
}

void WeaponData::Validate(Checker& check) const {
  EquipmentData::Validate(check);
  auto isUntyped = [](const auto& entry) { return entry.Type == DamageType::None; };
  check.Expect(std::ranges::none_of(_baseDamage, isUntyped) && std::ranges::none_of(_baseArmour, isUntyped) &&
                   std::ranges::none_of(_damageScalers, isUntyped),
               "has a damage, an armour or a scaler without a type");
  // Bows are exempt from the rule that a hand with light attacks needs heavy ones too. For other
  // weapons a hand with no light attacks passes as well.
  const bool aimsInstead = IsA(::ItemCategory::Bow);
  check.Expect(aimsInstead || ((_rightHandAttackAnimations.empty() || !_heavyRightHandAttackAnimations.empty()) &&
                               (_leftHandAttackAnimations.empty() || !_heavyLeftHandAttackAnimations.empty())),
               "has a hand that can strike lightly and not heavily");
  // TagsOf() returns the first match, so a second entry for the same animation would never be
  // used.
  for (const AnimationTags& tags : _animationsTags)
    check.Expect(std::ranges::count(_animationsTags, tags.AnimationName, &AnimationTags::AnimationName) == 1,
                 fmt::format("has tags for \"{}\" more than once", tags.AnimationName.Text()));
}

float WeaponData::HitStopDuration() const {
  using Category = ::ItemCategory;
  // Order matters, since the search stops at the first match. ShortSword and GreatSword stand
  // before Sword, so a great sword gets 0.15 even if it also counts as a sword, which would give
  // 0.075.
  static constexpr std::pair<Category, float> Seconds[] = {// the first that fits
                                                           {Category::RangedWeapon, 0},   {Category::Dagger, 0.01f},
                                                           {Category::ShortSword, 0.05f}, {Category::GreatSword, 0.15f},
                                                           {Category::GreatMace, 0.15f},  {Category::Sword, 0.075f},
                                                           {Category::Spear, 0.075f},     {Category::Shield, 0.15f}};
  for (auto [category, seconds] : Seconds)
    if (IsA(category)) return seconds;
  return 0.1f;
}

WeaponData::Names WeaponData::AttackAnimations(Hand hand, AttackType type) const {
  if (type == AttackType::Heavy)
    return hand == Hand::Right ? _heavyRightHandAttackAnimations : _heavyLeftHandAttackAnimations;
  return hand == Hand::Right ? _rightHandAttackAnimations : _leftHandAttackAnimations;
}

// An animation without an entry gets default tags, not an error.
AnimationTags WeaponData::TagsOf(::Name animation) const {
  auto found = std::ranges::find(_animationsTags, animation, &AnimationTags::AnimationName);
  return found == _animationsTags.end() ? AnimationTags{} : *found;
}

std::vector<DamagePair> WeaponData::CalculateModifiedDamage(Ref<IInventoryItem> item) const {
  return ModifyDamage(item, true);
}

std::vector<DamagePair> WeaponData::CalculateOnlyBaseModifiedDamage(Ref<IInventoryItem> item) const {
  // Leaves out additional damage and gains, but still applies percentage-like changes through
  // DamageModification and the scalers.
  return ModifyDamage(item, false);
}

std::vector<DamagePair> WeaponData::ModifyDamage(Ref<IInventoryItem> item, bool withAdditions) const {
  std::vector<DamagePair> damages = _baseDamage;
  if (!HasModifiers(item)) return damages;
  const ModificationList modifications = CollectModifications(item);
  std::vector<DamagePair> additions;
  if (withAdditions)
    for (const auto& addition : modifications.Of<AdditionalDamageModification>())
      additions.push_back(addition.DamagePair);

  // For each base pair the order is changes, gains, an addition of the same type, then scalers, so
  // the scalers multiply the gains too. A value of 20 that no change touches, with a gain of 3 and
  // a scaler of 2, becomes (20 + 3) * 2 = 46.
  for (DamagePair& pair : damages) {
    float value = float(pair.Value);
    // Each change gets the running value and also the untouched base. pair.Value must therefore
    // not be written before this loop ends.
    for (const auto& change : modifications.Of<DamageModification>())
      if (pair.Type.Is(change.DamageType)) value = change.Modification.Modify(value, float(pair.Value));
    pair.Value = RoundToInt(value);
    if (withAdditions)
      for (const auto& gain : modifications.Of<DamageGainModification>())
        if (gain.DamagePair.Type == pair.Type) pair.Value += gain.DamagePair.Value;

    if (auto same = std::ranges::find(additions, pair.Type, &DamagePair::Type); same != additions.end()) {
      pair = Sum(pair, *same);
      // A used addition is removed, or it would be appended again below.
      additions.erase(same);
    }
    for (const DamageResist& scaler : _damageScalers)
      if (pair.Type.Is(scaler.Type)) pair.Value = RoundToInt(float(pair.Value) * scaler.Value);
  }
  // What is left has found no base pair to join. If two additions share a type, only the first
  // joins and the second lands here, so the result can hold a type twice until
  // Weapon::MergeDamage() sums it.
  damages.insert(damages.end(), additions.begin(), additions.end());
  return damages;
}

std::vector<DamagePair> WeaponData::GetDamageReducedByDurability(std::vector<DamagePair> damages,
                                                                 Ref<IInventoryItem> item) {
  // Only physical damage suffers from wear. Without an item nothing is reduced.
  for (DamagePair& pair : damages)
    if (item && pair.Type.Is(DamageType::Physical))
      pair = {pair.Type, RoundToInt(ReduceValueByDurability(*item, float(pair.Value))), 0};
  return damages;
}

std::vector<DamagePair> WeaponData::CalculateModifiedArmour(Ref<IInventoryItem> item) const {
  return HasModifiers(item) ? MergeArmour(_baseArmour, CollectModifications(item)) : _baseArmour;
}

std::vector<ArmourValue> WeaponData::GetArmourReducedByDurability(Ref<IInventoryItem> item) const {
  std::vector<ArmourValue> values;
  for (const DamagePair& pair : CalculateModifiedArmour(item)) {
    const float full = float(pair.TotalValue());
    // Without an item the armour counts as unworn. The values stay fractional here, unlike damage,
    // which is rounded.
    values.push_back({pair.Type, item ? ReduceValueByDurability(*item, full) : full});
  }
  return values;
}

float WeaponData::CalculateModifiedBlockingDamageReduction(Ref<IInventoryItem> item) const {
  if (!HasModifiers(item)) return _blockingDamageReduction;
  // Modifiers may add up to more than full reduction; the clamp keeps the result between 0 and 1.
  return Clamp01(CollectModifications(item).Fold<BlockingDamageReductionModification>(_blockingDamageReduction));
}

float WeaponData::BlockDamageReduction(const IEquipmentSlot& slot, HeroStatSources* sources) const {
  const auto item = slot.Item();
  const float full = CalculateModifiedBlockingDamageReduction(item);
  // Wear comes after the clamp, so it lowers a shield from 1 at most, and any surplus from
  // modifiers can't make up for it.
  return Record::Equipment(sources, slot, item ? ReduceValueByDurability(*item, full) : full);
}

float WeaponData::ModifiedStaminaPrice(Ref<IInventoryItem> item) const {
  // Stays unrounded, so that CalculateReducedStaminaPrice() can round once, at the end. With a
  // price of 14.4 and a share of -0.4 that gives 8.64, so 9; rounding to 14 first would give 8.4,
  // so 8.
  return CollectModifications(item).Fold<StaminaPriceModification>(float(_staminaPrice));
}

int WeaponData::CalculateStaminaPrice(Ref<IInventoryItem> item) const { return RoundToInt(ModifiedStaminaPrice(item)); }

float WeaponData::MasteryStaminaPrice(float stamina, HeroStatSources* sources) const {
  // Shares add up within a tree and multiply between trees. A price of 20 with root shares of -0.1
  // and -0.2 becomes 20 * 0.7 = 14, and a second matching tree with -0.5 makes it 7.
  ForEachDiscount(*this, [&](const auto& roots, auto shareOf) {
    float sum = 0;
    for (const auto& root : roots) {
      const float share = ((*root).*shareOf)();
      // Each root is recorded against the price before its tree changed it, here -2 and -4. That
      // is why stamina is updated only after the loop.
      Record::Mastery(sources, root.Get(), stamina * share, HeroStatTerm::PercentOf(share, stamina));
      sum += share;
    }
    stamina *= 1 + sum;
  });
  return stamina;
}

int WeaponData::CalculateReducedStaminaPrice(Ref<IInventoryItem> item) const {
  return RoundToInt(MasteryStaminaPrice(ModifiedStaminaPrice(item)));
}

bool WeaponData::IsStaminaPriceReducedByMasteries() const {
  bool isReduced = false;
  // One visit is enough: the answer is true for an active tree that covers the weapon, even if its
  // shares come to zero.
  ForEachDiscount(*this, [&](const auto&, auto) { isReduced = true; });
  return isReduced;
}

int WeaponData::CalculateManaPrice(Ref<IInventoryItem> item) const {
  return RoundToInt(CollectModifications(item).Fold<ManaPriceModification>(float(_manaPrice)));
}

bool WeaponData::RegeneratesMana() const {
  // One positive bound is enough to count as regenerating.
  return _manaRegenerationPerSecond.MinValue > 0 || _manaRegenerationPerSecond.MaxValue > 0;
}

float WeaponData::RolledManaRegeneration(IInventoryItem& item) const {
  return item.Modifiers() ? float((*item.Modifiers())[Guid()][ManaRegenBase]) : 0;
}

ModificationList WeaponData::CollectModifications(Ref<IInventoryItem> item) const {
  ModificationList modifications = EquipmentData::CollectModifications(item);
  // The check for modifiers also guards the dereference of a null item. The roll is added as a
  // plain modification next to those from the base class.
  if (HasModifiers(item) && RegeneratesMana())
    modifications.Add<ManaRegenerationModification>(Modification::Plain(RolledManaRegeneration(*item)));
  return modifications;
}

void WeaponData::InitializeBaseModifiers(IInventoryItem& item, RandomStream* rnd) {
  // Rolls a value within the definition's range and keeps it in the item, so later readings agree.
  // Another call overwrites the earlier roll.
  if (item.Modifiers() && RegeneratesMana())
    (*item.Modifiers())[Guid()][ManaRegenBase] = _manaRegenerationPerSecond.GetRandom(rnd);
}

void WeaponData::AddOrUpdateLevelUpModifiers(IInventoryItem& item) const {
  LevelUpModifierBase::AttachFirst<Mod_LevelUp_Durability>(item);
  // Shields grow in armour and blocking where other weapons grow in damage; durability is common
  // to both.
  if (!IsShield()) {
    LevelUpModifierBase::AttachFirst<Mod_LevelUp_AddDamage>(item);
    return;
  }
  LevelUpModifierBase::AttachFirst<Mod_LevelUp_AddArmourForShields>(item);
  LevelUpModifierBase::AttachFirst<Mod_LevelUp_BlockingDamageReduction>(item);
}
