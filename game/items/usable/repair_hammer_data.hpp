// Hammers that mend equipment. How much a blow mends and how soon the hammer breaks depend on the piece's stars.
#pragma once
#include <span>
#include <string_view>

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/drops/bonus_drops.hpp"
#include "game/items/usable/context_button.hpp"

enum class RepairHammerDurability { Low, Middle, High };

// Of every `OutOf` uses exactly `Guaranteed` break the hammer.
struct BreakChance {
  std::string_view Name;  // an entry of "Master"
  int Guaranteed = 0, OutOf = 1;
  bool CalculateStartProbability = false;
  float StartProbability = 0;

  bool DoExperiment(std::string_view guid, RandomStream* rnd) const;  // whether it breaks; counted in the hero's save
};

class IRepairHammerData : public IContextButtonProvider {
 public:
  static inline Event<Ptr<IInventoryItem>> UseRequested;  // "Use" was pressed for this hammer: its window opens

  virtual const ItemData& Definition() const = 0;
  const AssetRef<AudioEffect>& RepairSfx() const { return _repairSfxRef; }
  const AssetRef<AudioEffect>& BreakSfx() const { return _breakSfxRef; }
  float AddRepairValue() const { return _addRepairValue; }
  float MaxRepairDurability() const { return _maxRepairDurability; }
  RepairHammerDurability Durability() const { return _durability; }
  virtual bool IsAvailable() const = 0;
  virtual void ConsumeCount() = 0;

  static std::span<const BreakChance> BreakChances();
  // The share of its durability that a blow restores to an item with 1, 2, 3 ... stars, without AddRepairValue().
  static std::span<const float> RepairValues();

  BreakChance GetBreakChanceForRepair(const IInventoryItem& item) const;
  float GetRepairValueFor(const IInventoryItem& item) const;
  bool CanRepair(const IInventoryItem& item) const { return GetRepairValueFor(item) > 0; }
  void Repair(IInventoryItem& item);  // even if the hammer breaks at this blow

  std::vector<ContextButton> ContextItems() override;

 protected:
  void DescribeHammer(Fields& f);

 private:
  RepairHammerDurability _durability = RepairHammerDurability::Low;
  float _addRepairValue = 0, _maxRepairDurability = 1;
  AssetRef<AudioEffect> _repairSfxRef, _breakSfxRef;
};

class RepairHammerData : public StackableItem, public IRepairHammerData {
 public:
  static float GetDropChance(AdditionalDropType dropType) { return BonusDrops::Chances{}.From(dropType); }
  static std::vector<Ptr<RepairHammerData>> GetAvailableItemsToDrop() { return BonusDrops::All<RepairHammerData>(); }
  static Ptr<RepairHammerData> Drop(RandomStream* rnd);  // a random one, by weight
  // The first few hammers drop far more often, counted for all heroes together.
  static Ptr<RepairHammerData> TryDrop(AdditionalDropType dropType, RandomStream* rnd);
  static Task<Ref<InteractablePickUp>> TryDrop(Vec3 position, Ref<Scene> scene, AdditionalDropType dropType);

  const ItemData& Definition() const override { return *this; }
  bool IsAvailable() const override;
  void ConsumeCount() override;

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  void Describe(Fields& f) override;
};
