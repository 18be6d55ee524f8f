/*
 * Stores the category tree as a flat list, so that a category is just an index and its descendants
 * are a range of indices. FamilyEnds is computed from the depths at compile time, and Is only
 * compares numbers. Reading and writing go through the Guid, so files do not depend on the
 * indices.
 */
#include "game/items/definitions/item_category.hpp"

#include <array>
#include <string>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/localisation/loc_string.hpp"

namespace {
// The position of a node in Tree must equal the index of its constant in the header: "Dagger" is
// the seventh node, and ItemCategory::Dagger is 6.
struct Node {
  std::string_view Guid;
  int Depth;
};

// The tree, depth first: the descendants of a category come right after it.
// clang-format off
constexpr Node Tree[] = {
    {"Any", 0},
      {"Weapon", 1},
        {"Shield", 2},
        {"MeleeWeapon", 2},
          {"Sword", 3}, {"ShortSword", 4}, {"Dagger", 4}, {"GreatSword", 4},
          {"Mace", 3}, {"GreatMace", 4},
          {"Spear", 3},
          {"Axe", 3}, {"BigAxe", 4},
        {"RangedWeapon", 2}, {"Bow", 3}, {"Wand", 3}, {"Staff", 3},
      {"Armour", 1}, {"Helmet", 2}, {"Body", 2}, {"Gloves", 2}, {"Boots", 2},
      {"Consumable", 1}, {"Potion", 2},
      {"Jewelry", 1}, {"Ring", 2}, {"Pendant", 2},
      {"Ammo", 1},
      {"Component", 1},
      {"Other", 1}, {"Key", 2}, {"Scroll", 2}, {"Schema", 3}, {"Currency", 2},
    {"None", 0}};
// clang-format on

// For each category, the index after its last descendant.
constexpr auto FamilyEnds = [] {
  std::array<int, std::size(Tree)> ends{};
  for (size_t first = 0; first < ends.size(); ++first) {
    // The family ends at the first node that is no deeper. For "Sword" at 4, the nodes 5 to 7 are
    // deeper and "Mace" at 8 is not, so the end is 8.
    size_t end = first + 1;
    while (end < ends.size() && Tree[end].Depth > Tree[first].Depth) ++end;
    ends[first] = int(end);
  }
  return ends;
}();
}  // namespace

// A dagger is a sword because 4 <= 6 < 8. None lies outside the family of Any, so None.Is(Any) is
// false.
bool ItemCategory::Is(ItemCategory type) const { return type._index <= _index && _index < FamilyEnds[type._index]; }
// Of the consumables, only potions count.
bool ItemCategory::IsEquipment() const { return Is(Weapon) || Is(Armour) || Is(Jewelry) || Is(Potion); }
std::string_view ItemCategory::Guid() const { return Tree[_index].Guid; }
LocString ItemCategory::DisplayName() const { return LocString("ItemCategory", Name(Guid())); }

std::span<const ItemCategory> ItemCategory::AllTypes() {
  // Catches a node added without raising Count, but not two nodes in the wrong order.
  static_assert(std::size(Tree) == Count);
  static constexpr auto all = [] {
    std::array<ItemCategory, Count> each;
    for (int index = 0; index < Count; ++index) each[size_t(index)] = ItemCategory(index);
    return each;
  }();
  return all;
}

ItemCategory ItemCategory::GetSingletonValue(std::string_view guid) {
  for (ItemCategory category : AllTypes())
    if (category.Guid() == guid) return category;
  return None;
}

void ReadValue(ItemCategory& to, const JsonNode& from, DataReader& reader) {
  // Starts with the current name, so the category is kept if Read leaves the text as it is.
  std::string guid(to.Guid());
  reader.Read(guid, from);
  to = ItemCategory::GetSingletonValue(guid);
  // An unknown name has become None, whose Guid differs from the text, so it is reported. The text
  // "None" itself matches and is accepted.
  if (to.Guid() != guid) reader.Problem("names no item category: \"" + guid + "\"");
}

void WriteValue(const ItemCategory& from, DataWriter& writer) { writer.Write(std::string(from.Guid())); }
