// The definition of whatever is worn or held: its model, mass and durability, and parts of its tooltip.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/math/curve.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/modifiers/modification.hpp"
#include "game/items/reward.hpp"

class UniqueMechanic;
struct LevelUpModifierStat;

// Functions that take a Ref<IInventoryItem> accept null: then they use only the definition.
class EquipmentData : public ItemData {
 public:
  struct PrefabPerTag {
    std::string Tag;
    AssetRef<Template> Prefab;
    void Describe(Fields& f) {
      f("tag", Tag);
      f("prefab", Prefab);
    }
  };

  // At or below these shares of its durability an item is damaged, or broken, and does less.
  static constexpr float DamagedDurability = 0.3f, BrokenDurability = 0.001f;

  const AssetRef<Template>& Prefab() const { return DropPrefab(); }  // one template serves hand and ground
  const AssetRef<Template>& PrefabForTag(std::string_view tag) const;
  // The index of the holder that carries the item while no hand holds it. It is used for shields and, if it is above 0,
  // for weapons on the lower back.
  int InactiveSlotIndex() const { return _inactiveSlotIndex; }
  bool NameContainsSpear() const { return AssetName().contains("Spear"); }
  bool NameContainsMace() const { return AssetName().contains("Mace"); }
  std::span<const Ptr<UniqueMechanic>> UniqueMechanics() const { return _uniqueMechanics; }

  // The cost of a full repair. RepairSpendingPerDurability is the share of it to pay, by the durability that is left.
  std::span<const ResourceCount> RepairResources() const { return _repairResources; }
  CurrencyAmount RepairPrice() const { return _repairPrice; }
  const Curve& RepairSpendingPerDurability() const { return _repairSpendingPerDurability; }
  std::span<const Reward> AdditionalDismantleRewards() const { return _additionalDismantleRewards; }

  // Returns the modifications of the unique mechanics, then those of the item's modifiers.
  virtual ModificationList CollectModifications(Ref<IInventoryItem> item) const;

  float BaseMass() const { return _mass; }
  float CalculateMass(Ref<IInventoryItem> item) const;
  int BaseDurability() const { return _maxDurability; }
  int CalculateDurability(Ref<IInventoryItem> item) const;  // in points

  static float ReduceValueByDurability(const IInventoryItem& item, float damage);
  static bool IsStatsReducedByDurability(const IInventoryItem& item);

  virtual void AddOrUpdateLevelUpModifiers(IInventoryItem&) const {}
  std::vector<LevelUpModifierStat> GetLevelUpModifiersStats(IInventoryItem& item, int previewAddExp) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  // Returns the line of a stat. If low durability reduces the stat, shows that in a warning colour. `form` is the text
  // entry that gives the line's look.
  static LocString ReducibleStatInt(std::string_view form, std::string_view stateName, int value,
                                    const IInventoryItem& item, FunctionRef<std::string(int)> format = nullptr,
                                    std::initializer_list<LocArg> additionalVariables = {});
  static LocString ReducibleStatFloat(std::string_view form, std::string_view stateName, float value,
                                      const IInventoryItem& item,
                                      std::initializer_list<LocArg> additionalVariables = {});  // as a percentage
  static LocString Stat(std::string_view stateName, LocArg value);
  static StatLines DurabilityTooltip(const IInventoryItem& item);
  StatLines GetModifiersStats(IInventoryItem& item) const;  // mechanics, modifiers, and what levels have added

  static float RoundToHundredths(float value);  // halves to even

 private:
  std::vector<PrefabPerTag> _prefabPerTags;
  float _mass = 1;
  std::vector<Reward> _additionalDismantleRewards;
  std::vector<ResourceCount> _repairResources;
  CurrencyAmount _repairPrice;
  Curve _repairSpendingPerDurability = Curve::Linear(0, 1, 1, 0);
  int _maxDurability = 100;
  int _inactiveSlotIndex = 0;
  std::vector<Ptr<UniqueMechanic>> _uniqueMechanics;
};
