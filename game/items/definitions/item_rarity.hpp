// How many stars an item has, and which modifiers a new one may roll.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/curve.hpp"
#include "game/core/random_collection.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/modifier_rating.hpp"

class ItemModifierBase;

struct ItemModifierSlot {
  Ptr<ItemModifierBase> Modifier;      // null if nothing was drawn
  const Curve* RandomRemap = nullptr;  // the rarity's curve for rolling the modifier's values
};

class ItemRarity : public Asset {
 public:
  using Pool = RandomCollection<Ptr<ItemModifierBase>>;  // if an empty entry is drawn, there is no modifier

  int StarsCount() const { return _starsCount; }
  const Pool& Modifiers() const { return _modifiers; }
  RangedFloat AvailableModifiersSlotsCount() const { return _availableModifiersSlotsCount; }

  // Returns the modifiers of a new item: at most four guaranteed and four drawn ones. The same one may be there twice.
  std::vector<ItemModifierSlot> GetModifiers(RandomStream* rnd = nullptr,
                                             std::optional<ModifierRating> forceModifiersRating = {},
                                             std::optional<ModifierRating> forceExcludeModifiersRating = {},
                                             int minimumModsCount = 0) const;
  ItemModifierSlot GetModifier(RandomStream* rnd, std::optional<ModifierRating> forceModifiersRating,
                               std::optional<ModifierRating> forceExcludeModifiersRating, bool notNull,
                               std::span<const Guid> excludeGuids = {}) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  int _starsCount = 1;
  Curve _modCountRandomRemapCurve = Curve::Linear(0, 0, 1, 1), _randomRemapCurve = Curve::Linear(0, 0, 1, 1);
  RangedFloat _availableModifiersSlotsCount = 2;
  Pool _modifiers;
  int _guaranteeModifiersCount = 0;
  Pool _guaranteeModifiers;
};
