// A power that only changes one number of the hero, and says in its tooltip by how much.
#pragma once
#include "game/mechanics/unique_mechanic.hpp"

//   class UM_Lynx_Eyes : public StatPower {
//    public:
//     UM_Lynx_Eyes() : StatPower({.Field = "accuracy", .Value = 0.1f, .TooltipKey = "lynx-eyes"}) {}
//     void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
//       modifications.Add<TotalShootAccuracyModification>(Modification::Percent(Value()));
//     }
//   };
class StatPower : public UniqueMechanic {
 public:
  bool CanStackThisEffects() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(_setup.TooltipKey, NumberText(_setup.Value, _setup.Format))};
  }
  std::vector<Name> LocalizationKeys() const override { return {_setup.TooltipKey}; }
  void Describe(Fields& f) override { f(_setup.Field, _setup.Value); }

 protected:
  struct Setup {
    std::string_view Field;  // the name of the value in files
    float Value = 0;         // the default, which files may change
    Name TooltipKey;
    std::string_view Format = "0.#%";
  };
  explicit StatPower(const Setup& setup) : _setup(setup) {}
  float Value() const { return _setup.Value; }

 private:
  Setup _setup;
};
