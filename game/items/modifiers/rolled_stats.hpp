// The base of modifiers that roll values: one row for each says all there is to say of it.
#pragma once
#include <array>

#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

struct RolledStat {
  std::string_view Key;  // in the save; in files without the underscore
  void (*AddTo)(ModificationList&, Modification);
  std::string_view Name;                    // in its line
  ItemModifierBase::Formatting Formatting;  // Percent: it is a share of the base
  float Unchanged = 0;                      // 1 for factors
  ItemModifierBase::GodStatIf Good = ItemModifierBase::GodStatIf::Positive;
  RangedFloat Range = Unchanged;  // the asset's
};

// They are rolled in the order of the rows, on which saved seeds rely: a new row comes last.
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
