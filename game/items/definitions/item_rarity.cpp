/*
 * Draws modifiers from two pools, one guaranteed and one general. GetModifiers draws from both,
 * works out how many to keep, fills up the guaranteed ones with shuffled general ones and shuffles
 * the result, while GetModifier draws a single one from the general pool. The caller may pass its
 * own RandomStream, so the number and order of the draws decide what a seed yields.
 */
#include "game/items/definitions/item_rarity.hpp"

#include <algorithm>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/random_picks.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

REGISTER_TYPE(ItemRarity);

namespace {
constexpr int DrawsPerPool = 4;
using Drawn = std::vector<Ptr<ItemModifierBase>>;

// An empty entry passes whatever rating is forced, unless NotNull is set, so a forced rating can
// still end in no modifier.
struct RatingFilter {
  std::optional<ModifierRating> Forced, Excluded;
  bool NotNull = false;

  bool operator()(const Ptr<ItemModifierBase>& modifier) const {
    if (!modifier) return !NotNull;
    return modifier->Rating() != Excluded && (!Forced || modifier->Rating() == Forced);
  }
};

// An empty entry uses up a draw, so fewer than DrawsPerPool modifiers may come back. Each draw
// sees the whole pool, hence the duplicates.
Drawn Draw(const ItemRarity::Pool& pool, RandomStream* rnd, RatingFilter filter) {
  Drawn drawn;
  for (int draw = 0; draw < DrawsPerPool; ++draw)
    if (auto modifier = pool.RandomOrDefault(rnd, filter)) drawn.push_back(modifier);
  return drawn;
}

// Sorts by a random key for each modifier. It must always draw one number for each, or a seed in a save would give
// other modifiers.
void Shuffle(Drawn& modifiers, RandomStream* rnd) {
  std::vector<std::pair<float, size_t>> keyed;
  for (size_t i = 0; i < modifiers.size(); ++i) keyed.emplace_back(RandomExtensions::Value(rnd), i);
  // Equal keys are ordered by index, so the same seed gives the same order.
  std::ranges::sort(keyed);
  const Drawn before = modifiers;
  for (size_t i = 0; i < keyed.size(); ++i) modifiers[i] = before[keyed[i].second];
}

// A count below 0 keeps nothing and one above the size keeps all, so resize never adds null
// entries.
void KeepFirst(Drawn& modifiers, int count) { modifiers.resize(size_t(std::clamp(count, 0, int(modifiers.size())))); }
}  // namespace

std::vector<ItemModifierSlot> ItemRarity::GetModifiers(RandomStream* rnd,
                                                       std::optional<ModifierRating> forceModifiersRating,
                                                       std::optional<ModifierRating> forceExcludeModifiersRating,
                                                       int minimumModsCount) const {
  const RatingFilter filter{forceModifiersRating, forceExcludeModifiersRating};
  Drawn kept = Draw(_guaranteeModifiers, rnd, filter);
  KeepFirst(kept, _guaranteeModifiersCount);
  Drawn others = Draw(_modifiers, rnd, filter);

  // With a range of 1 to 3 and a curve value of 0.8, howMany is 2.6 and rounds to 3.
  const float howMany = _availableModifiersSlotsCount.Lerp(_modCountRandomRemapCurve(RandomExtensions::Value(rnd)));
  // The minimum raises only the limit: if the pools gave fewer modifiers, the item gets fewer.
  const int count = std::max(RoundToInt(howMany), minimumModsCount);
  // With 1 guaranteed modifier, 3 others and a count of 3, the list grows to 4 and KeepFirst cuts
  // off the last. With a count of 1 the others are neither used nor shuffled.
  if (count > int(kept.size())) {
    Shuffle(others, rnd);
    kept.insert(kept.end(), others.begin(), others.end());
  }
  KeepFirst(kept, count);
  Shuffle(kept, rnd);

  std::vector<ItemModifierSlot> slots;
  // The slots point to this rarity's curve, so they must not outlive it.
  for (auto& modifier : kept) slots.push_back({modifier, &_randomRemapCurve});
  return slots;
}

ItemModifierSlot ItemRarity::GetModifier(RandomStream* rnd, std::optional<ModifierRating> forceModifiersRating,
                                         std::optional<ModifierRating> forceExcludeModifiersRating, bool notNull,
                                         std::span<const Guid> excludeGuids) const {
  const RatingFilter rated{forceModifiersRating, forceExcludeModifiersRating, notNull};
  auto fits = [&](const Ptr<ItemModifierBase>& modifier) {
    return rated(modifier) && !(modifier && Contains(excludeGuids, modifier->Guid()));
  };
  return {_modifiers.RandomOrDefault(rnd, fits), &_randomRemapCurve};
}

void ItemRarity::Describe(Fields& f) {
  f("starsCount", _starsCount);
  f("availableModifiersSlotsCount", _availableModifiersSlotsCount);
  f("modCountRandomRemapCurve", _modCountRandomRemapCurve);
  f("randomRemapCurve", _randomRemapCurve);
  f("modifiers", _modifiers);
  f("guaranteeModifiersCount", _guaranteeModifiersCount);
  f("guaranteeModifiers", _guaranteeModifiers);
}

void ItemRarity::Validate(Checker& check) const {
  check.Expect(_starsCount >= 1, "has a starsCount below 1");

  // Seals of Nike add good modifiers until an item has five more of them than bad ones. Other seals exchange each
  // modifier for a good one that the item lacks, so there must be a sixth.
  constexpr int LeastGood = 6;
  const auto good = std::ranges::count_if(_modifiers.Items, [](auto& pair) {
    return pair.Item && pair.Weight > 0 && pair.Item->Rating() == ModifierRating::Positive;
  });
  check.Expect(
      _modifiers.Items.empty() || good >= LeastGood,
      fmt::format("has {} good modifiers: with fewer than {}, seals are used up and change nothing", good, LeastGood));
}
