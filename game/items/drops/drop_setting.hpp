// Chooses a number of items: a chance for each tier, and pity for the three best ones.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"

#include "engine/math/curve.hpp"
#include "game/core/shared_random.hpp"

class ItemData;
class ItemDataAsInventoryItem;
class ItemStyle;
template <class T> class IObservableProperty;

// The pity of one tier: its chance grows with the number of fails, which are batches that ended without it.
struct DropLimits {
  int Minimum = 0;                            // fails before the chance begins to grow
  int Maximum = 0;                            // fails after which the tier is certain; 0: it never is
  float ChanceIncrease = 0;                   // for each fail beyond the minimum
  Curve ChanceDecrease = Curve::Constant(1);  // a factor on the chance, by how many of the tier the batch has already

  float CalculateSoftPityBonus(int fails) const;
  void Describe(Fields& f);
};

struct RarityChance {
  Ref<ItemStyle> Rarity;
  float Chance = 0;
  const ::DropLimits* DropLimits = nullptr;  // null below unique
};

// The counters of pity lie in the hero's save, under the setting's GUID.
class DropSetting : public Asset {
 public:
  using Styles = std::vector<Ref<ItemStyle>>;
  using Definitions = std::vector<Ptr<ItemData>>;
  using Drops = std::vector<Ptr<ItemDataAsInventoryItem>>;
  struct Request {
    Definitions AvailableItems;
    int Count = 0;
    bool UsePitySystem = false;
    Styles AlreadyDropped;            // what the caller has given in the same batch
    Ref<ItemStyle> GuaranteedGear;    // one piece is to be of this tier at least
    bool IgnoreCategorySize = false;  // a category with many items isn't likelier
  };
  static constexpr int MaxLegendariesPerChest = 1, MaxMythicsPerChest = 1;

  const ::Guid& Guid() const { return _guid; }
  std::array<RarityChance, 6> Chances() const;  // from normal to legendary
  // The chances that apply to these items: a tier without items adds its chance to the next lower tier that has some.
  std::vector<RarityChance> GetEffectiveChances(const Definitions& availableItems) const;
  static Definitions FilterEquipment(const Definitions& availableItems, Ref<ItemStyle> targetItemRarity);

  Styles RollWithPity(int count, RandomStream* random, const Styles& alreadyDropped = {}) const;
  Styles RollRandom(int count, RandomStream* random, const Styles& alreadyDropped = {}) const;  // leaves the save alone

  // May take some frames, until random modifiers have given an item its tier. A tier gives nothing if neither it nor a
  // lower one has an item.
  Task<Drops> GenerateDrop(Request request, Ptr<SharedRandom> random = nullptr) const;

  void OnLoaded() override;
  void Describe(Fields& f) override;

 private:
  enum Tier { Normal, Magic, Rare, Unique, Mythic, Legendary, TierCount };
  using PerTier = std::array<int, TierCount>;

  static Ref<ItemStyle> StyleOf(int tier);
  static int RankOf(Ref<ItemStyle> style);  // -1 for a style that is no tier
  const DropLimits* LimitsOf(int tier) const;
  IObservableProperty<int>& FailsOf(int tier) const;
  float BatchScale(int tier, int alreadyInBatch) const;
  int RollTier(const PerTier& inBatch, bool withPity, RandomStream* random) const;
  Styles RollBatch(int count, const Styles& alreadyDropped, bool withPity, RandomStream* random) const;
  Task<Drops> EnsureGuaranteedGear(Drops rewards, Request request, Ptr<SharedRandom> random) const;

  ::Guid _guid;
  std::array<float, TierCount> _chances{1};
  DropLimits _uniqueFailsLimit, _mythicFailsLimit, _legendaryFailsLimit;
};
