// What is said about an item: its full name, its tooltip, and where it is found.
#include "engine/core/enum_names.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace {
LocString Red(const LocString& text) { return MasterText("red-color", text); }
LocString RedDash(std::string_view entry) { return Red(MasterText("dash-stat", MasterText(entry))); }

// A curse forbids all that corruption forbids, so their texts differ only in the title and the last line.
void AddAffliction(StatLines& lines, std::string_view title, LocString lastWords) {
  constexpr int Descriptions = 4;
  lines.push_back(LocalizedStatEntryElements::LineDelimiter);
  lines.push_back(Red(MasterText(title)));
  for (int n = 1; n <= Descriptions; ++n) lines.push_back(RedDash(fmt::format("Corrupted Description {}", n)));
  lines.push_back(std::move(lastWords));
  lines.push_back(LocalizedStatEntryElements::LineDelimiter);
}

// Returns the warning for an item that isn't cursed yet, but curses whoever puts it on, now or after today. Empty for
// others. Only items that can be worn can be cursed.
std::string_view CurseWarning(const IInventoryItem& item) {
  if (!item.IsCursed() || item.IsCursed()->Value() || !item.HasTag(InventoryItemTags::QuestGuid)) return {};
  return CursesWearer(item) ? "Curses Wearer" : "Curses Wearer After Today";
}

StatLines DefinitionLines(const ItemData& definition, IInventoryItem& item) {
  const bool cursed = item.IsCursed() && item.IsCursed()->Value(), corrupted = item.IsCorrupted();
  StatLines lines = definition.GetLocalizedStats(item);
  auto afterMainLine = lines.begin() + !lines.empty();
  if (corrupted) afterMainLine = lines.insert(afterMainLine, Red(MasterText("Corrupted Item")));
  if (cursed) afterMainLine = lines.insert(afterMainLine, Red(MasterText("Cursed Item")));
  if (const auto warning = CurseWarning(item); !warning.empty()) lines.insert(afterMainLine, Red(MasterText(warning)));

  if (cursed) AddAffliction(lines, "Cursed Item", RedDash("Cursed Description 1"));
  if (corrupted)
    AddAffliction(lines, "Corrupted Item",
                  MasterText("item-desc-tooltip", Red(MasterText("Corrupted Description Hint"))));
  if (definition.Description().IsSet()) lines.push_back(definition.Description());
  return lines;
}

std::vector<std::string_view> SourcesOf(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::Gold: return {"Chests", "Defeat Enemies"};
    case CurrencyType::Crystal: return {"Chests", "Marble Mines", "Mystery Shop"};
    case CurrencyType::ShardOfFate: return {"Defeat Bosses", "Mystery Shop", "Ascending"};
    case CurrencyType::EssenceOfTheZazar: return {"Defeat Bosses", "Mystery Shop"};
    case CurrencyType::GiftOfTheGods: break;
  }
  return {};
}
}  // namespace

StatLines IInventoryItem::Source() const {
  StatLines lines;
  if (auto definition = Definition()) lines = definition->GetSources();
  if (auto currency = Currency())
    for (auto source : SourcesOf(*currency)) lines.push_back(MasterText(source));
  return lines;
}

StatLines IInventoryItem::LocalizedStats() const {
  StatLines lines;
  if (auto definition = Definition()) lines = DefinitionLines(*definition, const_cast<IInventoryItem&>(*this));
  if (auto currency = Currency()) {
    lines.push_back(MasterText(fmt::format("{}-main-desc", EnumName(*currency))));
    lines.push_back(MasterText(fmt::format("{}-desc", EnumName(*currency))));
  }
  return lines;
}

LocString IInventoryItem::ModifiedName() const {
  constexpr size_t MostNamed = 4;
  const auto definition = Definition();
  if (auto own = definition ? definition->ComposeName(*this) : std::nullopt) return *own;
  if (Modifiers() && definition && definition->PreserveName()) return definition->Name();

  std::vector<const ItemModifierBase*> naming;
  ForEachModifier([&](ItemModifierBase& modifier) {
    if (modifier.ModifyName() && naming.size() < MostNamed) naming.push_back(&modifier);
  });
  if (naming.empty()) return Name();

  LocString name = MasterText(fmt::format("ItemName{}", naming.size() + 1));
  int place = 0;
  auto add = [&](const LocString& word) { name.With(::Name(std::to_string(place++)), word); };
  for (size_t i = 0; i + 1 < naming.size(); ++i) add(naming[i]->NamePart());
  add(Name());
  add(naming.back()->NamePartLast());
  return name;
}
