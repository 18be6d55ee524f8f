// A base class for modifiers that roll values. Each value is described by one row, a RolledStat.
#pragma once
#include <array>

#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

struct RolledStat {
  std::string_view Key;  // in the save; asset files leave out its underscore
  void (*AddTo)(ModificationList&, Modification);
  std::string_view Name;                    // an entry of "Master", for its line
  ItemModifierBase::Formatting Formatting;  // Percent: it is a share of the base
  float Unchanged = 0;                      // the value that changes nothing: 1 for factors
  ItemModifierBase::GodStatIf Good = ItemModifierBase::GodStatIf::Positive;
  RangedFloat Range = Unchanged;  // read from the asset
};

// The values are rolled in the order of the rows. Saved seeds rely on that order.
template <size_t N, class Family = ItemModifierBase> class RolledStats : public Family {
 public:
  void Describe(Fields& f) override {
    Family::Describe(f);
    for (RolledStat& stat : _stats) f(stat.Key.substr(1), stat.Range);
  }

 protected:
  explicit RolledStats(const RolledStat (&stats)[N]) : _stats(std::to_array(stats)) {}
  template <class T> static void Add(ModificationList& list, Modification change) { list.Add<T>(change); }

  void InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                     const Curve* remap) const override {
    for (const RolledStat& stat : _stats) this->Roll(entry, stat.Key, stat.Range, rnd, remap);
  }
  void CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const override {
    for (const RolledStat& stat : _stats) {
      const bool isShare = stat.Formatting == ItemModifierBase::Formatting::Percent;
      const float change = ChangeBy(stat, entry);
      stat.AddTo(list, isShare ? Modification::Percent(change) : Modification::Plain(change));
    }
  }
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const override {
    std::vector<LocString> lines;
    for (const RolledStat& stat : _stats)
      this->AddLine(lines, stat.Name, ChangeBy(stat, entry), stat.Formatting, stat.Good);
    return lines;
  }

  std::array<RolledStat, N> _stats;

 private:
  static float ChangeBy(const RolledStat& stat, const Modifier& entry) {
    return Family::Rolled(entry, stat.Key) - stat.Unchanged;
  }
};
