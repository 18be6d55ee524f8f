// Modifiers make one sword differ from the next. The asset has the ranges; the rolled values are in the item's record.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/random.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/items/modifiers/modification.hpp"
#include "game/items/modifiers/modifier_rating.hpp"

class IInventoryItem;
struct Curve;
struct Modifier;
struct RangedFloat;

// Modifiers carry the label "modifiers", by which Facade::Modifiers finds them.
class ItemModifierBase : public Asset {
 public:
  using ModifierRating = ::ModifierRating;
  enum class GodStatIf { Positive, Negative, Neutral };  // which sign of a value is good for the player
  enum class Formatting { Float, Int, Percent };

  const ::Guid& Guid() const { return _guid; }
  virtual ModifierRating Rating() const { return _rating; }
  virtual bool ModifyName() const { return _modifyName; }
  virtual const LocString& NamePart() const { return _namePart; }          // before the item's name
  virtual const LocString& NamePartLast() const { return _namePartLast; }  // after it

  // Each of these functions adds this modifier if the item lacks it. They do nothing for items that can have none.
  void InitializeNewModifier(IInventoryItem& item, RandomStream* rnd = nullptr, const Curve* rndRemap = nullptr) const;
  void CollectModifications(IInventoryItem& item, ModificationList& modifications) const;
  std::vector<LocString> GetLocalizedStats(IInventoryItem& item) const;
  void Lock(IInventoryItem& item) const;

  // Returns a line like "Health: +12", in the colour of a good or a bad change. `additive`: with a sign.
  static LocString PositiveNegativeStat(std::string_view stateName, float value, GodStatIf statPositivity,
                                        Formatting formatting, bool additive = true);

  void Describe(Fields& f) override;

 protected:
  virtual void InitializeNewModifierInternal(IInventoryItem& item, Modifier& thisModifier, RandomStream* rnd,
                                             const Curve* rndRemap) const = 0;
  virtual void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const {}
  virtual std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const { return {}; }

  static void Roll(Modifier& into, std::string_view key, RangedFloat range, RandomStream* rnd, const Curve* rndRemap);
  static float Rolled(const Modifier& from, std::string_view key);  // 0 if it was never rolled
  static void AddLine(std::vector<LocString>& lines, std::string_view stateName, float value, Formatting formatting,
                      GodStatIf statPositivity = GodStatIf::Positive);  // unless the value is 0

 private:
  Modifier* EntryOf(IInventoryItem& item) const;

  ::Guid _guid;
  bool _modifyName = true;
  LocString _namePart{"Master", "Mod"}, _namePartLast{"Master", "Mod"};
  ModifierRating _rating = ModifierRating::Positive;
};

// A modifier that is locked as soon as an item has it.
class PersistentModifier : public ItemModifierBase {
 protected:
  void InitializeNewModifierInternal(IInventoryItem& item, Modifier&, RandomStream*, const Curve*) const override {
    Lock(item);
  }
};

// Families of modifiers; they only group.
class OMod : public ItemModifierBase {};
class TMod : public ItemModifierBase {};
class UMod : public ItemModifierBase {};
class BMod : public ItemModifierBase {};
