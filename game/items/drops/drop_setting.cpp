/*
 * Turns a request for a number of drops into finished items. RollBatch picks a tier for each slot
 * from _chances, bent by what the batch already holds and, with pity, by counters in the
 * character's save. GenerateDrop then finds an item for each tier and rerolls its modifiers until
 * it shows that tier, and EnsureGuaranteedGear may swap one reward for a promised piece. OnLoaded
 * must run before the first roll, as it computes the chance of normal.
 */
#include "game/items/drops/drop_setting.hpp"

#include <algorithm>

#include "engine/core/wait.hpp"
#include "game/core/random_picks.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/usable/money_bag.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/usable/teleportation_scroll.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DropSetting);

namespace {
constexpr int ModifierAttempts = 100, AttemptsPerFrame = 10;
constexpr int ModifiersOfMagic = 1, ModifiersOfRare = 3;

// These items drop by rolls of their own.
bool IsBonusDrop(const Ptr<ItemData>& item) {
  return item.As<RepairHammerData>() || item.As<CraftingSchemaData>() || item.As<SealData>() || item.As<MoneyBag>() ||
         item.As<TeleportationScroll>();
}

// Heal potions are EquipmentData too, but don't fulfil a promise of gear.
bool IsGear(const Ptr<ItemData>& item) { return item.As<EquipmentData>() && !item.As<HealPotionData>(); }

// Magic and rare depend on the number of modifiers, so a minimum makes each attempt likelier to
// hit the tier.
int LeastModifiersOf(Ref<ItemStyle> style) {
  if (style == Facade::ItemStylesCollection->Magic()) return ModifiersOfMagic;
  return style == Facade::ItemStylesCollection->Rare() ? ModifiersOfRare : 0;
}

// A plain piece of equipment becomes magic or rare by its modifiers, if it has room for enough of them.
bool CanDropAs(const Ptr<ItemData>& item, Ref<ItemStyle> target) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  const auto own = item->StyleOverride() ? item->StyleOverride() : styles.Normal();
  if (own == target) return true;
  if (!item.As<EquipmentData>() || !item->Rarity() || own != styles.Normal()) return false;
  const float slots = item->Rarity()->AvailableModifiersSlotsCount().MaxValue;
  // With room for at most 2 modifiers an item can be magic but not rare; with 3 it can be either.
  return (target == styles.Magic() && slots > 1) || (target == styles.Rare() && slots > 2);
}

Ptr<ItemData> PickCandidate(const DropSetting::Definitions& candidates, bool ignoreCategorySize, RandomStream* random) {
  auto categoryOf = [](const Ptr<ItemData>& item) { return item->ItemCategory(); };
  auto weightOf = [&](const Ptr<ItemData>& item) {
    // Four candidates of one category with a weight of 1 count 0.25 each, together as much as a
    // single one of another category.
    const auto sharers = ignoreCategorySize ? std::ranges::count(candidates, categoryOf(item), categoryOf) : 1;
    return item->DropProbability() / float(sharers);
  };
  return RandomOrDefault(candidates, weightOf, random);
}

// Returns an item of the tier, or of the next lower tier that has any; null if there is none.
Ptr<ItemData> TryGetTargetItem(const DropSetting::Request& request, Ref<ItemStyle> style, RandomStream* random) {
  for (; style; style = Facade::ItemStylesCollection->GetDowngradedStyle(style)) {
    const auto candidates = DropSetting::FilterEquipment(request.AvailableItems, style);
    if (auto item = PickCandidate(candidates, request.IgnoreCategorySize, random)) return item;
  }
  return nullptr;
}

// Rolls modifiers until the item is shown in the target tier. If no attempt succeeds, returns the last one.
Task<Ptr<ItemDataAsInventoryItem>> TryApplyTargetModifications(Ref<ItemStyle> target, Ptr<ItemData> item,
                                                               int minModsCount, Ptr<SharedRandom> random) {
  Ptr<ItemDataAsInventoryItem> piece;
  for (int attempt = 0; attempt < ModifierAttempts; ++attempt) {
    // A fresh piece each time, or the modifiers of failed attempts would stay on it.
    piece = Make<ItemDataAsInventoryItem>(item);
    item->TryApplyModifiersTo(*piece, random.Get(), {}, {}, minModsCount);
    if (piece->ItemStyle() == target) break;
    // Waits after the failed attempts 0, 10, 20 and so on, so that a long search doesn't hold up a
    // frame. If the first attempt succeeds, there is no wait.
    if (attempt % AttemptsPerFrame == 0) co_await Wait::NextFrame();
  }
  co_return piece;
}
}  // namespace

float DropLimits::CalculateSoftPityBonus(int fails) const {
  // With a Minimum of 5 and a ChanceIncrease of 0.02, 5 fails add nothing and 8 fails add 0.06.
  return fails > Minimum ? ChanceIncrease * float(fails - Minimum) : 0;
}

void DropLimits::Describe(Fields& f) {
  f("minimum", Minimum);
  f("maximum", Maximum);
  f("chanceIncrease", ChanceIncrease);
  f("chanceDecrease", ChanceDecrease);
}

// Tiers

Ref<ItemStyle> DropSetting::StyleOf(int tier) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  // The order must match the tier numbers, which also index _chances. The -1 of RankOf makes at()
  // throw, so callers test the rank first.
  const std::array all{styles.Normal(), styles.Magic(),  styles.Rare(),
                       styles.Unique(), styles.Mythic(), styles.Legendary()};
  return all.at(size_t(tier));
}

// Gives -1 for null and for styles off the ladder, such as quest; callers sort these out by
// comparing with Normal.
int DropSetting::RankOf(Ref<ItemStyle> style) {
  for (int tier = Normal; tier < TierCount; ++tier)
    if (StyleOf(tier) == style) return tier;
  return -1;
}

// Normal, magic and rare have no limits and give null, so the loops that dereference the result
// stop at Unique.
const DropLimits* DropSetting::LimitsOf(int tier) const {
  switch (tier) {
    case Unique: return &_uniqueFailsLimit;
    case Mythic: return &_mythicFailsLimit;
    case Legendary: return &_legendaryFailsLimit;
    default: return nullptr;
  }
}

// The reference leads into the current character's save, so assigning to it changes the save
// although the method is const.
IObservableProperty<int>& DropSetting::FailsOf(int tier) const {
  auto& counters = Facade::Storage->CurrentCharacterStorage().Progress.DropSystemCache[_guid];
  return counters[StyleOf(tier)->Guid()].NoDropRollsCount;
}

std::array<RarityChance, 6> DropSetting::Chances() const {
  std::array<RarityChance, TierCount> all;
  for (int tier = Normal; tier < TierCount; ++tier) all[tier] = {StyleOf(tier), _chances[tier], LimitsOf(tier)};
  return all;
}

std::vector<RarityChance> DropSetting::GetEffectiveChances(const Definitions& availableItems) const {
  std::vector<RarityChance> effective;
  float handedDown = 0;
  // A tier without items hands its chance to the next lower one that has some, in line with
  // TryGetTargetItem: if legendary has 0.02 but no item, a mythic chance of 0.05 becomes 0.07.
  // What is still left after normal is dropped.
  for (int tier = Legendary; tier >= Normal; --tier) {
    handedDown += _chances[tier];
    if (FilterEquipment(availableItems, StyleOf(tier)).empty()) continue;
    effective.insert(effective.begin(), {StyleOf(tier), std::exchange(handedDown, 0), LimitsOf(tier)});
  }
  return effective;
}

// Keeps whatever fits the tier except bonus drops, so potions and other things that aren't gear
// stay in.
DropSetting::Definitions DropSetting::FilterEquipment(const Definitions& availableItems,
                                                      Ref<ItemStyle> targetItemRarity) {
  Definitions kept;
  for (auto& item : availableItems)
    if (!IsBonusDrop(item) && CanDropAs(item, targetItemRarity)) kept.push_back(item);
  return kept;
}

// Rolling tiers

float DropSetting::BatchScale(int tier, int alreadyInBatch) const {
  if (tier == Legendary && alreadyInBatch >= MaxLegendariesPerChest) return 0;
  if (tier == Mythic && alreadyInBatch >= MaxMythicsPerChest) return 0;
  return LimitsOf(tier)->ChanceDecrease(float(alreadyInBatch));
}

int DropSetting::RollTier(const PerTier& inBatch, bool withPity, RandomStream* random) const {
  auto chances = _chances;
  for (int tier = Legendary; tier >= Unique; --tier) {
    // Pity helps a tier only until the batch holds one of it.
    if (withPity && inBatch[tier] == 0) {
      const DropLimits& limits = *LimitsOf(tier);
      const int fails = FailsOf(tier);
      // A Maximum below 1 turns this guarantee off. The best tier is tested first, and no random
      // number is drawn here.
      if (limits.Maximum >= 1 && fails >= limits.Maximum) return tier;
      chances[tier] += limits.CalculateSoftPityBonus(fails);
    }
    chances[tier] *= BatchScale(tier, inBatch[tier]);
  }

  float total = 0;
  for (int tier = Legendary; tier >= Normal; --tier) total += chances[tier];
  if (total <= 0) return Normal;
  // Bonuses and factors move the total away from 1, so the draw is scaled to it. With legendary
  // 0.1 and mythic 0.2, a draw of 0.25 passes legendary, leaves 0.15 and hits mythic.
  float drawn = total * RandomExtensions::Value(random);
  for (int tier = Legendary; tier > Normal; --tier) {
    if (drawn < chances[tier]) return tier;
    drawn -= chances[tier];
  }
  return Normal;
}

DropSetting::Styles DropSetting::RollBatch(int count, const Styles& alreadyDropped, bool withPity,
                                           RandomStream* random) const {
  // Earlier drops count as part of the batch: they use up its caps, end pity for their tiers and
  // reset the counters below.
  PerTier inBatch{};
  for (auto style : alreadyDropped)
    if (const int tier = RankOf(style); tier >= Normal) ++inBatch[tier];

  Styles rolled;
  for (int slot = 0; slot < count; ++slot) {
    const int tier = RollTier(inBatch, withPity, random);
    ++inBatch[tier];
    rolled.push_back(StyleOf(tier));
  }
  // Counts batches, not slots: three slots without a mythic raise its counter by 1. This comes
  // last, so that each slot is rolled with the counters from before the batch.
  if (withPity)
    for (int tier = Legendary; tier >= Unique; --tier) FailsOf(tier) = inBatch[tier] > 0 ? 0 : FailsOf(tier) + 1;
  return rolled;
}

DropSetting::Styles DropSetting::RollWithPity(int count, RandomStream* random, const Styles& alreadyDropped) const {
  return RollBatch(count, alreadyDropped, true, random);
}

DropSetting::Styles DropSetting::RollRandom(int count, RandomStream* random, const Styles& alreadyDropped) const {
  return RollBatch(count, alreadyDropped, false, random);
}

// Making items

Task<DropSetting::Drops> DropSetting::GenerateDrop(Request request, Ptr<SharedRandom> random) const {
  Drops rewards;
  const Styles rolled = RollBatch(request.Count, request.AlreadyDropped, request.UsePitySystem, random.Get());
  // A slot for which no item is found yields nothing, so there may be fewer rewards than rolled
  // tiers.
  for (auto style : rolled)
    if (const auto item = TryGetTargetItem(request, style, random.Get()))
      rewards.push_back(co_await TryApplyTargetModifications(style, item, LeastModifiersOf(style), random));
  if (!request.GuaranteedGear) co_return rewards;
  co_return co_await EnsureGuaranteedGear(std::move(rewards), std::move(request), random);
}

Task<DropSetting::Drops> DropSetting::EnsureGuaranteedGear(Drops rewards, Request request,
                                                           Ptr<SharedRandom> random) const {
  const int target = RankOf(request.GuaranteedGear);
  auto rankOf = [](const auto& reward) { return RankOf(reward->ItemStyle()); };
  auto isGoodEnough = [&](const auto& reward) { return rankOf(reward) >= target; };
  auto keepsPromise = [&](const auto& reward) { return IsGear(reward->Item()) && isGoodEnough(reward); };
  if (target < Normal || std::ranges::any_of(rewards, keepsPromise)) co_return rewards;

  // Looks in the promised tier alone, with no step down; without gear there, the rewards stay as
  // they are.
  Definitions gear = FilterEquipment(request.AvailableItems, request.GuaranteedGear);
  std::erase_if(gear, std::not_fn(IsGear));
  const auto item = PickCandidate(gear, false, random.Get());
  if (!item) co_return rewards;
  const auto piece = co_await TryApplyTargetModifications(request.GuaranteedGear, item, 0, random);

  auto replaced = std::ranges::find_if(rewards, isGoodEnough);  // such as a potion of the tier
  // Otherwise the lowest reward makes room. With no rewards at all this is end() again, and the
  // piece is added.
  if (replaced == rewards.end()) replaced = std::ranges::min_element(rewards, {}, rankOf);
  if (replaced == rewards.end())
    rewards.push_back(piece);
  else
    *replaced = piece;
  // The promised tier has now come, though RollBatch may have counted the batch as a failure.
  if (request.UsePitySystem) FailsOf(target) = 0;
  co_return rewards;
}

// Limits the sum of the chances to 1: better tiers keep theirs first, and normal gets what is left.
void DropSetting::OnLoaded() {
  float left = 1;
  for (int tier = Legendary; tier > Normal; --tier) {
    // Legendary 0.5, mythic 0.4 and unique 0.3 become 0.5, 0.4 and 0.1, and the tiers below get 0.
    _chances[tier] = std::clamp(_chances[tier], 0.f, left);
    left -= _chances[tier];
  }
  _chances[Normal] = left;
}

void DropSetting::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  // Normal has no key, since OnLoaded computes it.
  f("magic", _chances[Magic]);
  f("rare", _chances[Rare]);
  f("unique", _chances[Unique]);
  f("mythic", _chances[Mythic]);
  f("legendary", _chances[Legendary]);
  f("uniqueFailsLimit", _uniqueFailsLimit);
  f("mythicFailsLimit", _mythicFailsLimit);
  f("legendaryFailsLimit", _legendaryFailsLimit);
}
