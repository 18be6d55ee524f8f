// A special power that an item or a complete set gives the hero.
#pragma once
#include <optional>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/color.hpp"
#include "game/items/definitions/localized_stat_entry.hpp"
#include "game/mechanics/i_unique_mechanic.hpp"

class DamageType;
struct DamagePair;
class IInventoryItem;
class ModificationList;

// A power is an asset, most often with a class of its own and the label "UniqueMechanics". The asset serves every item
// and every hero, so it has no state. A power that needs some adds a MechanicTracker to the hero.
class UniqueMechanic : public Asset, public IUniqueMechanic {
 public:
  // These may be called at any time, even if nobody wears the power. For a set, CollectModifications gets a null item.
  virtual StatLines GetLocalizedStats(Ref<IInventoryItem> /*item*/) const { return {}; }
  virtual void CollectModifications(Ref<IInventoryItem> /*item*/, ModificationList& /*modifications*/) const {}
  virtual void CollectElements(std::vector<DamageType>& /*elements*/) const {}
  virtual bool CanStackThisEffects() const { return false; }  // only changes the description
  virtual bool HasReadyPip() const { return false; }
  virtual std::optional<Color> PipColor() const { return std::nullopt; }
  virtual std::vector<Name> LocalizationKeys() const { return {}; }  // of the texts that Validate() looks for
  virtual Name HeroAnimationLabel() const { return {}; }
  virtual std::vector<Name> HeroAnimationStates() const { return {}; }

  void Validate(Checker& check) const override;

  // A line of the tooltip, in the style of all mechanics: `Line("nettle-thorns", Percent(_share), Number(_seconds))`.
  template <class... A> static LocalizedStatEntry Line(Name key, A&&... values) {
    return Row(Text(key, std::forward<A>(values)...));
  }
  template <class... A> static LocString Text(Name key, A&&... values) {
    return LocString("Master", key, std::forward<A>(values)...);
  }
  static LocString KindOfDamage(DamageType type);           // "Freezing"
  static LocString AmountOfDamage(const DamagePair& pair);  // "100 lightning damage"
  static std::string Number(float value) { return NumberText(value, "0.##"); }
  static std::string Percent(float share) { return NumberText(share, "0.#%"); }
  static std::string Times(float factor) { return "×" + Number(factor); }

 protected:
  static LocalizedStatEntry Row(const LocString& text);
};
