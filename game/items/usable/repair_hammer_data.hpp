// Hammers that mend equipment. The more stars a piece has, the less a blow mends and the sooner the hammer breaks.
#pragma once
#include <span>
#include <string_view>

#include "game/items/definitions/stackable_item.hpp"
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
  virtual const AssetRef<AudioEffect>& RepairSfx() const = 0;
  virtual const AssetRef<AudioEffect>& BreakSfx() const = 0;
  virtual float AddRepairValue() const = 0;
  virtual float MaxRepairDurability() const = 0;
  virtual RepairHammerDurability Durability() const = 0;
  virtual bool IsAvailable() const = 0;
  virtual void ConsumeCount() = 0;

  static std::span<const BreakChance> BreakChances();
  static std::span<const float> RepairValues();  // by stars

  BreakChance GetBreakChanceForRepair(const IInventoryItem& item) const;
  float GetRepairValueFor(const IInventoryItem& item) const;
  bool CanRepair(const IInventoryItem& item) const { return GetRepairValueFor(item) > 0; }
  void Repair(IInventoryItem& item);  // also if the hammer breaks

  std::vector<ContextButton> ContextItems() override;
};

class RepairHammerData : public StackableItem, public IRepairHammerData {
 public:
  const ItemData& Definition() const override { return *this; }
  const AssetRef<AudioEffect>& RepairSfx() const override { return _repairSfxRef; }
  const AssetRef<AudioEffect>& BreakSfx() const override { return _breakSfxRef; }
  float AddRepairValue() const override { return _addRepairValue; }
  float MaxRepairDurability() const override { return _maxRepairDurability; }
  RepairHammerDurability Durability() const override { return _durability; }
  bool IsAvailable() const override;
  void ConsumeCount() override;

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  void Describe(Fields& f) override;

 private:
  RepairHammerDurability _durability = RepairHammerDurability::Low;
  float _addRepairValue = 0, _maxRepairDurability = 1;
  AssetRef<AudioEffect> _repairSfxRef, _breakSfxRef;
};
