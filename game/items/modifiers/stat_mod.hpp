// The base of modifiers that raise one stat of the hero, by an amount and by a percentage.
#pragma once
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

// T is the stat's class of modification.
template <class T> class StatMod : public OMod {
 public:
  void Describe(Fields& f) override {
    OMod::Describe(f);
    f("addFlat", _addFlat);
    f("addPercent", _addPercent);
  }

 protected:
  static constexpr std::string_view FlatKey = "_addFlat", PercentKey = "_addPercent";

  virtual std::string_view TotalStatLocalizedKey() const = 0;

  void InitializeNewModifierInternal(IInventoryItem&, Modifier& thisModifier, RandomStream* rnd,
                                     const Curve* rndRemap) const override {
    Roll(thisModifier, FlatKey, _addFlat, rnd, rndRemap);
    Roll(thisModifier, PercentKey, _addPercent, rnd, rndRemap);
  }

  void CollectModificationsInternal(IInventoryItem&, Modifier& thisModifier,
                                    ModificationList& modifications) const override {
    modifications.Add<T>(Modification::Plain(Rolled(thisModifier, FlatKey)));
    modifications.Add<T>(Modification::Percent(Rolled(thisModifier, PercentKey)));
  }

  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier& thisModifier) const override {
    std::vector<LocString> lines;
    AddLine(lines, TotalStatLocalizedKey(), Rolled(thisModifier, FlatKey), Formatting::Int);
    AddLine(lines, TotalStatLocalizedKey(), Rolled(thisModifier, PercentKey), Formatting::Percent);
    return lines;
  }

 private:
  RangedFloat _addFlat, _addPercent;
};
