// The rows of the panel about an item, section by section.
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/definitions/currency_as_item_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/usable/money_bag.hpp"
#include "game/items/usable/relic_chest.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/free_points_as_inventory_item.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/quests/ui/window_quests.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/details/ui_details_description_crossed_line_presenter.hpp"
#include "game/ui/windows/items/details/ui_details_description_equipment_set_presenter.hpp"
#include "game/ui/windows/items/details/ui_details_description_item_presenter.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/details/ui_item_details_recharge_progress_bar.hpp"

namespace {
// Takes the guid by value, because the coroutine can outlive the caller's string.
Task<> ShowQuest(std::string guid) {
  const auto* found = Facade::QuestsManager->QuestsPerStoreCache().Find(guid);
  if (!found) co_return;
  // Copied before the wait, since `found` points into the cache, which may change while the window
  // is being created.
  const Ptr<IQuestData> quest = *found;
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Quests>);
  window->Initialize(quest);
  window->Open();
}

// Whether the line is the item's description, which is set apart from its numbers.
bool IsDescription(const IInventoryItem& item, const LocString& line) {
  // Compares the keys of the text and not the resolved words, so the language makes no difference.
  // An item without data has no description to match.
  const auto data = item.Data();
  return data && line.IsSet() && line.Table == data->Description().Table && line.Entry == data->Description().Entry;
}

// Among lines with an element, only the locked modifier counts as content, because it is drawn as
// text; the others are treated as dividers. A line without an element needs a tool to show or a
// text that doesn't resolve to an empty string.
bool SaysNothing(const LocalizedStatEntry& line) {
  using enum LocalizedStatEntryElements;
  if (line.Element != Unset) return line.Element != LockedModifierIndicator;
  return !line.ChargeableToolData && (!line.LocalizedString.IsSet() || line.LocalizedString.Resolve().empty());
}

bool IsMoneyOrPoints(IInventoryItem& item) {
  return item.Data<MoneyBag>() || item.Data<CurrencyAsItemData>() || As<CurrencyAsInventoryItem>(&item) ||
         As<FreePointsAsInventoryItem>(&item);
}
}  // namespace

SceneObject& UIItemDetails::SpawnRow(SceneObject& model) { return _rows.Take(model, *_statsHolder); }

// Unlike rows from `SpawnRow`, these are never reused: `ClearRows` destroys them. That suits rows
// to which callers attach handlers or state, such as the quest button and the set presenter.
template <class T> T& UIItemDetails::CreateRow(const T& model) {
  T& row = Clone(model, Place::Under(*_statsHolder));
  _dynamicContent.push_back(&row.Tf().Object());
  return row;
}

void UIItemDetails::AddText(SceneObject& model, LocString text) {
  const auto label = SpawnRow(model).FindBelow<UILocalizedLabel>(true);
  // The label is bound to this text until it is cleared. Without the entry in `_boundLabels`, a
  // reused row could go on following the text of an earlier item.
  label->Subscribe(std::move(text));
  _boundLabels.push_back(label);
}

void UIItemDetails::ClearRows() {
  // The exchange empties the member before the walk, so the list being walked can't change
  // underneath it. Objects that are already gone are skipped.
  for (auto object : std::exchange(_dynamicContent, {})) {
    if (!object) continue;
    object->SetActive(false);  // otherwise it would take up space until the frame ends
    object->Destroy();
  }
  for (auto label : _boundLabels)
    if (label) label->Clear();
  _boundLabels.clear();
  _rows.ReturnAll();
}

// Rows are appended in the order of these calls, so that order is the layout of the panel. An item
// may have no data, which leaves only the sections that read the item itself or the stored lost
// lines.
void UIItemDetails::BuildRows(IInventoryItem& item) {
  const auto data = item.Data();
  const auto equipment = data.As<EquipmentData>();
  AddStatLines(item);
  AddLostLines();
  if (equipment) AddSetBonuses(item, *equipment);
  if (auto tool = data.As<IChargeableToolData>()) CreateRow(*_rechargeProgressBarTemplate).Initialize(*tool);
  if (auto schema = data.As<CraftingSchemaData>()) AddCraftingSchema(item, *schema);
  if (data && data->UsageHint().IsSet()) {
    SpawnRow(*_delimiterTemplate);
    AddText(*_statTemplate, MasterText("item-desc-tooltip", data->UsageHint()));
  }
  AddSources(item);
  AddAppliedSeals(item);
  if (equipment) AddDismantleResources(*equipment);
  if (data.As<RelicChest>()) AddSealsOfAChest();
  // The spacer stays in the holder between fills, so the new rows land after it. With eight
  // children it moves to index 7, the last.
  _spacer->SetSiblingIndex(int(_statsHolder->Children().size()) - 1);
}

void UIItemDetails::AddStatLines(IInventoryItem& item) {
  using enum LocalizedStatEntryElements;
  StatLines lines = item.LocalizedStats();
  // Without a main stat, the first lines may be empty or dividers: skip these.
  const bool hasMainStat = !lines.empty() && !SaysNothing(lines.front()) && lines.front().LocalizedString.IsSet() &&
                           !IsDescription(item, lines.front().LocalizedString);
  // For {divider, empty text, "Armour 5"} the first two are dropped. If no line says anything, the
  // list ends up empty.
  if (!hasMainStat) lines.erase(lines.begin(), std::ranges::find_if_not(lines, &SaysNothing));
  _mainStat->Object().SetActive(hasMainStat);
  // This label belongs to the panel and isn't in `_boundLabels`, so `ClearRows` doesn't clear it.
  _mainStat->Clear();
  if (hasMainStat) _mainStat->Subscribe(lines.front().LocalizedString);
  AddQuestButton(item);
  // `hasMainStat` converts to 1 or 0, so the loop skips the first line if it is already shown as
  // the main stat.
  for (size_t i = hasMainStat; i < lines.size(); ++i) {
    if (!IsDescription(item, lines[i].LocalizedString)) {
      AddStatLine(lines[i]);
      continue;
    }
    // Sets the description apart, without a divider at the very top or two in a row. Right after a
    // main stat, `i` is 1 and a divider is added.
    if (i > 0 && lines[i - 1].Element != LineDelimiter) SpawnRow(*_delimiterTemplate);
    AddText(*_descriptionTemplate, lines[i].LocalizedString);
  }
}

void UIItemDetails::AddStatLine(const LocalizedStatEntry& entry) {
  using enum LocalizedStatEntryElements;
  // The tool takes precedence: an entry that has one shows the progress bar, whatever its element
  // or text.
  if (entry.ChargeableToolData) {
    CreateRow(*_rechargeProgressBarTemplate).Initialize(*entry.ChargeableToolData);
    return;
  }
  switch (entry.Element) {
    case LineDelimiter: SpawnRow(*_delimiterTemplate); break;
    case SpaceDelimiter: AddText(*_statTemplate, MasterText("stat-delimiter")); break;
    case LockedModifierIndicator:
      AddText(*_statTemplate,
              MasterText("item-desc-tooltip", MasterText("size-80", MasterText("stat-modifier-locked"))));
      break;
    default: AddText(*_statTemplate, entry.LocalizedString);
  }
}

void UIItemDetails::AddQuestButton(const IInventoryItem& item) {
  const auto guid = item.TryGetTag(InventoryItemTags::QuestGuid);
  // The quest may be a merchant's order, which is gone after its day.
  if (!guid || !Facade::QuestsManager->QuestsPerStoreCache().Has(guid->Value())) return;
  CreateRow(*_showQuestTemplate).Clicked.Add(this, [guid] {
    // The tag is read at the click, and `ShowQuest` looks the quest up again, as it may be gone
    // from the cache by then.
    if (guid) ShowQuest(guid->Value()).Detach();
  });
}

void UIItemDetails::AddLostLines() {
  if (_lostLines.empty()) return;
  SpawnRow(*_delimiterTemplate);
  SpawnRow(*_lostLinesHeaderTemplate);
  for (auto& line : _lostLines) CreateRow(*_lostLineTemplate).Present(line);
}

void UIItemDetails::AddSetBonuses(IInventoryItem& item, EquipmentData& equipment) {
  // A piece can belong to several sets, and each gets its own presenter. The bonus lines go into
  // `_dynamicContent` as well, because they lie beside the presenter and wouldn't be destroyed
  // with it.
  if (const auto* sets = Facade::EquipmentSetsByEquipment.Find(&equipment))
    for (auto& set : *sets) CreateRow(*_equipmentSetPresenter).Present(item, set, _dynamicContent);
}

void UIItemDetails::AddCraftingSchema(const IInventoryItem& item, const CraftingSchemaData& schema) {
  // The result is a list of one, so it can share the layout of the required resources.
  const ResourceCount result[]{{schema.Result(), 1}};
  AddListedItems(*_craftingSchemaResultHeaderTemplate, *_craftingResourcePresenterTemplate, result);
  AddListedItems(*_craftingSchemaResourcesHeaderTemplate, *_craftingResourcePresenterTemplate,
                 schema.GetRequiredResources(item));
}

void UIItemDetails::AddSources(const IInventoryItem& item) {
  const StatLines sources = item.Source();
  // The mark appears once, above all the sources, and not at all if there are none.
  if (!sources.empty()) SpawnRow(*_sourceMarkTemplate);
  for (auto& source : sources) AddText(*_sourceTemplate, source.LocalizedString);
}

void UIItemDetails::AddAppliedSeals(const IInventoryItem& item) {
  const auto applied = item.AppliedSeals();
  if (!applied || applied->Count() == 0) return;
  std::vector<const AppliedSealEntry*> entries;
  for (auto& entry : applied->Items()) entries.push_back(&entry);
  // Sorts pointers, which leaves the stored entries where they are. Equal orders keep their stored
  // sequence: entries with orders 2, 1, 1 are listed as second, third, first.
  std::ranges::stable_sort(entries, {}, [](auto* entry) { return entry->Order.Value(); });

  std::vector<ResourceCount> seals;
  for (auto* entry : entries)
    if (auto seal = Facade::TryGetItem<SealData>(entry->DataGuid.Value())) seals.push_back({seal, 1});
  AddListedItems(*_appliedSealsHeaderTemplate, *_appliedSealPresenterTemplate, seals);
}

void UIItemDetails::AddDismantleResources(const EquipmentData& equipment) {
  std::vector<ResourceCount> kinds;  // how many there will be is left to chance
  // The kinds are taken from what a repair needs, but not the amounts: a need of five of a
  // resource is still listed as 1.
  for (auto& needed : equipment.RepairResources()) kinds.push_back({needed.Resource, 1});
  if (!kinds.empty()) AddListedItems(*_dismantleResourcesHeaderTemplate, *_appliedSealPresenterTemplate, kinds);
}

void UIItemDetails::AddSealsOfAChest() {
  std::vector<ResourceCount> seals;
  // Lists one of each seal that can drop at the time of this fill.
  for (auto& seal : SealData::GetAvailableItemsToDrop()) seals.push_back({seal, 1});
  AddListedItems(*_canDropHeaderTemplate, *_appliedSealPresenterTemplate, seals);
}

// The heading comes from the pool, while the holder is created anew. The cells are its children,
// so they are destroyed with it and need no entries in `_dynamicContent`. An empty list would
// still get its heading, which is why `AddDismantleResources` checks first.
void UIItemDetails::AddListedItems(SceneObject& heading, const UIDetailsDescriptionItemPresenter& model,
                                   std::span<const ResourceCount> items) {
  SpawnRow(heading);
  Transform& holder = CreateRow(*_appliedSealsHolderTemplate).Tf();
  for (auto& [data, count] : items) Clone(model, Place::Under(holder)).Present(data, count);
}

// Returns the item's kind and style as one text, so that translations can make the words agree.
static LocString KindOf(IInventoryItem& item) {
  // An item without a category falls back to the general word for an item. Money and points show
  // their kind alone, even if they have a style.
  const ItemCategory category = item.ItemCategory();
  const LocString kind = category == ItemCategory::None ? LocString("ItemCategory", "item") : category.DisplayName();
  const auto style = item.ItemStyle();
  return style && !IsMoneyOrPoints(item) ? MasterText("kind-of-tier", kind, style->StyleName()) : kind;
}

void UIItemDetails::FillHead(IInventoryItem& item) {
  const auto style = item.ItemStyle();
  if (style) {
    if (_headerBackground) _headerBackground->SetTint(style->HeaderBackgroundColor());
    if (_headerDeco) _headerDeco->SetTint(style->HeaderDecoColor());
    if (_headerGlow) _headerGlow->SetTint(style->HeaderGradientColor());
  }

  const auto equipment = item.Data<EquipmentData>();
  // Only equipment has a mass to show. For other items the label keeps its old text inside the
  // hidden holder.
  _massHolder->SetActive(bool(equipment));
  if (equipment) _mass->SetText(NumberText(equipment->CalculateMass(&item)));
  // A count of 0 is still shown. An item with no count, or a negative one, hides the background.
  if (_countBg) _countBg->SetActive(item.Count() && item.Count()->Value() >= 0);

  if (_basePricePresenter) {
    const int price = item.BasePriceToSell();
    _basePricePresenter->Present({CurrencyType::Gold, price}, false);
    // A price below 1 is hidden, and so is any price where the panel is set not to show it.
    _basePricePresenter->Object().SetActive(price >= 1 && _showsBasePrice);
  }
  if (_kind) _kind->Subscribe(KindOf(item));
}
