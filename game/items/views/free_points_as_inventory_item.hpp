// Experience, mastery points and stat points as items: a reward of some, or those that the hero has.
#pragma once
#include "game/items/views/i_inventory_item.hpp"

// Holds what the views of experience, mastery points and stat points have in common. The base
// answers for texts, icon, style and sources from its Kind, while derived classes supply Count.
// Passing a count fixes the view for good; leaving it out makes it show the hero's own points.
class FreePointsAsInventoryItem : public IInventoryItem {
 public:
  struct Kind;  // names, icon and sources

  Subject CustomData() const override;
  Task<Ptr<Sprite>> IconProvider() const override;
  std::string Guid() const override;
  LocString Name() const override;
  ::ItemCategory ItemCategory() const override { return ItemCategory::Currency; }
  Ref<::ItemStyle> ItemStyle() const override;
  StatLines Source() const override;
  StatLines LocalizedStats() const override;

 protected:
  FreePointsAsInventoryItem(const Kind& kind, std::optional<int> count)
      : _isFixed(count.has_value()), _count(this, count.value_or(0)), _kind(kind) {}

  // Tells whether a count was given, not whether it is above zero: a reward of 0 is still fixed.
  const bool _isFixed;
  // Mutable because the const Count hands out a pointer to it.
  mutable ObservableProperty<int> _count;

 private:
  // Kept by reference, so a Kind has to outlive its views; the ones in use are constants.
  const Kind& _kind;
};

// Without a count: the experience gathered since the hero's level began.
class FreeExperienceAsInventoryItem : public FreePointsAsInventoryItem {
 public:
  explicit FreeExperienceAsInventoryItem(std::optional<int> count = {});
  static Ptr<FreeExperienceAsInventoryItem> Instance();
  static void ClearCache();
  // Both modes use the stored count; a live view refreshes it in OnExperienceChanged.
  Property<int> Count() const override { return &_count; }

 private:
  void OnExperienceChanged();
};

class FreeMasteryPointsAsInventoryItem : public FreePointsAsInventoryItem {
 public:
  explicit FreeMasteryPointsAsInventoryItem(std::optional<int> count = {});
  static Ptr<FreeMasteryPointsAsInventoryItem> Instance();
  static void ClearCache();
  Property<int> Count() const override;
};

class FreeStatPointsAsInventoryItem : public FreePointsAsInventoryItem {
 public:
  explicit FreeStatPointsAsInventoryItem(std::optional<int> count = {});
  static Ptr<FreeStatPointsAsInventoryItem> Instance();
  static void ClearCache();
  Property<int> Count() const override;
};
