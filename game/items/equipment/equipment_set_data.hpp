// A set of equipment that gives a bonus while all its requirements are worn. Of a choice, one piece is enough.
#pragma once
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/core/table.hpp"
#include "game/items/definitions/localized_stat_entry.hpp"

class AchievementIdData;
class EquipmentData;
class IInventoryItem;
class UniqueMechanic;

struct EquipmentSetPieceChoice {
  std::vector<Ptr<EquipmentData>> AnyOf;
  void Describe(Fields& f) { f("anyOf", AnyOf); }
};

// Sets carry the label "EquipmentSets". Empty entries in their lists of pieces are ignored.
class EquipmentSetData : public Asset {
 public:
  using Test = FunctionRef<bool(EquipmentData&)>;  // whether a piece is worn, owned or in a pack
  using Index = Table<Ref<EquipmentData>, std::vector<Ptr<EquipmentSetData>>>;

  const LocString& Name() const { return _name; }
  int SortingOrder() const { return _sortingOrder; }
  std::span<const Ptr<UniqueMechanic>> Mechanics() const { return _mechanics; }
  std::span<const Ptr<EquipmentData>> RequiredEquipment() const { return _requiredEquipment; }
  std::span<const EquipmentSetPieceChoice> RequiredChoices() const { return _requiredChoices; }
  Ref<AchievementIdData> CraftAllAchievement() const { return _craftAllAchievement; }

  std::vector<Ptr<EquipmentData>> Pieces() const;  // the required ones, then all alternatives
  int RequirementCount() const;
  int MetRequirementCount(Test isEquipped) const;
  bool IsComplete(Test isEquipped) const;  // false if it requires nothing

  static Index IndexByEquipment(std::span<const Ptr<EquipmentSetData>> sets);  // lists sorted by SortingOrder

  virtual StatLines GetLocalizedStats(IInventoryItem&) const { return {}; }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  LocString _name;
  int _sortingOrder = 0;
  std::vector<Ptr<UniqueMechanic>> _mechanics;
  std::vector<Ptr<EquipmentData>> _requiredEquipment;
  std::vector<EquipmentSetPieceChoice> _requiredChoices;
  Ptr<AchievementIdData> _craftAllAchievement;
};
