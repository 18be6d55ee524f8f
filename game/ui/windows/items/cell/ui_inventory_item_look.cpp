// How a cell draws its item, part by part. A template may leave out nearly any part.
#include "engine/localisation/localisation.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/localisation/text_template.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/durability_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/text/short_amount.hpp"
#include "game/ui/kit/widgets/ascension_stars.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/item_flags.hpp"

namespace {

constexpr int LevelsPerAscension = 10;

// Allocates nothing, since a scrolled list does this for each cell.
void WriteLevel(std::string& to, Name entry, int level, int most) {
  // Place "0" receives the level and any other place the cap, so "Lv. {0}</color>/{1}" with 7 and
  // 20 reads "Lv. 7</color>/20".
  to.clear();
  TextTemplate::Fill(to, Localisation::TextOrName("Master", entry), [&](std::string_view place, std::string_view) {
    AppendNumber(to, place == "0" ? level : most);
    return true;
  });
}

void Show(Ref<SceneObject> part, bool shown) {
  if (part) part->SetActive(shown);
}

// Returns whether the part is there and shown, and so has to be filled in.
template <std::derived_from<Component> T> bool Show(Ref<T> part, bool shown) {
  if (part) part->Object().SetActive(shown);
  return part && shown;
}

}  // namespace

// Needs an item: some of the steps check for one themselves, but the quest tag and ShowRarity read
// Item() directly.
void UIInventoryItem::PresentItem() {
  Show(_empty, false);
  ShowCount();
  ShowSelection();
  ShowNames();
  ShowMarks();
  ShowRarity();
  SetStyle(ItemStyle());
  ShowLevel();
  ShowDurability();
  Show(_merchantOrderOverlay, Item()->HasTag(InventoryItemTags::QuestGuid));
  ShowIcons();
}

// Switches off whatever an earlier item may have left visible, since a cell can go from filled to
// empty. The normal style also replaces that item's colours.
void UIInventoryItem::PresentEmpty() {
  _icon->SetEnabled(false);
  for (auto image : _additionalIcons) image->SetEnabled(false);
  for (auto part : {_selection, _multiSelection, _equipped, _locked, _levelHolder, _durabilityHolder, _corruptedOverlay,
                    _merchantOrderOverlay, _craftingSchemaTemplate})
    Show(part, false);
  for (auto label : {_countLabel, _levelLabel, _levelLabelExtended, _nameLabel, _durabilityLabel}) Show(label, false);
  Show(_ascendingStars, false);
  Show(_rarityStars, false);
  Show(_empty, true);
  SetStyle(Facade::ItemStylesCollection->Normal());
}

void UIInventoryItem::SetStyle(Ref<::ItemStyle> style) {
  // Without a style the cell keeps the colours it has.
  if (!style) return;
  if (_background) _background->SetTint(style->BackgroundColor());
  if (_gradient) _gradient->SetTint(style->GradientColor());
}

void UIInventoryItem::ShowNames() {
  const auto item = Item();
  if (_nameLabel && Show(_nameLabel, item->Name().IsSet())) {
    _nameLabel->SetText(item->Data() ? item->Data()->AssetName() : "Item Name");  // stays if ModifiedName isn't set
    _nameLabel->Subscribe(item->ModifiedName());
  }
}

// A recipe shows what it makes, in a frame, as soon as that icon is loaded.
void UIInventoryItem::ShowIcons() {
  // An item that isn't a recipe has an empty result task and just shows its own icon. A recipe
  // shows its own icon while the result loads; once that is done, the main image goes off and the
  // additional images show the result.
  const Task<Ptr<Sprite>>& resultIcon = _adapter->ResultIcon();
  const bool isFramed = resultIcon && resultIcon.Done();
  const Ptr<Sprite> own = isFramed ? nullptr : IfLoaded(_adapter->Icon());
  const Ptr<Sprite> result = resultIcon ? IfLoaded(resultIcon) : nullptr;
  _icon->Show(own);
  _icon->SetEnabled(bool(own));
  for (auto image : _additionalIcons) {
    image->Show(result);
    image->SetEnabled(bool(result));
  }
  Show(_craftingSchemaTemplate, isFramed);
}

// Returns null for an icon that is still loading, so the caller hides the image for now, and
// arranges for ShowIcons to run again when the load ends.
Ptr<Sprite> UIInventoryItem::IfLoaded(const Task<Ptr<Sprite>>& icon) {
  if (icon.Done()) return icon.Result();
  ShowIconsAfter(icon).Detach();
  return nullptr;
}

// The task is taken by value, so that the coroutine holds its own copy while it waits.
Task<> UIInventoryItem::ShowIconsAfter(Task<Ptr<Sprite>> icon) {
  // Remembered before the wait: if the version has changed by the time the icon arrives, the load
  // belongs to an earlier presentation and must not redraw the cell. Alive is tested first,
  // because the member can't be read once the cell is gone.
  const unsigned version = _presentItemVersion;
  co_await icon;
  if (Alive() && version == _presentItemVersion) ShowIcons();
}

void UIInventoryItem::ShowInteractable() {
  // A cell without an adapter counts as interactable.
  if (auto group = Find<UiGroup>()) group->SetInteractable(!_adapter || _adapter->IsInteractable.Value());
}

void UIInventoryItem::ShowSelection() {
  if (!Item()) return;
  // The two flags pick one of two marks: selected alone shows _selection, selected with
  // multi-selection shows _multiSelection, and an unselected item shows neither.
  const bool selected = _adapter->IsSelected, oneOfMany = _adapter->MultiSelectionEnabled;
  Show(_selection, selected && !oneOfMany);
  Show(_multiSelection, selected && oneOfMany);
  // An item that has a selected count shows that number in place of the check mark, even when the
  // number is zero, since the test is whether the count exists.
  const auto units = Item()->SelectedCount();
  Show(_multiSelectedCheckMark, !units);
  Show(_multiSelectionDeselect, bool(_clickedDeselect) && units);  // other items are deselected by a second tap
  if (!Show(_selectedCount, bool(units))) return;
  _text.clear();
  AppendNumber(_text, units->Value(), "n0");
  _selectedCount->SetText(_text);
}

// Writes one of three forms. With 2 selected of 7 it is "2 / 7", or "2" if the adapter asks for
// the selected count only. With 3 owned of 5 required it is "3 / 5", the 3 being marked as too
// few. Otherwise it is the bare count.
void UIInventoryItem::ShowCount() {
  const auto item = Item();
  if (!item || !Show(_countLabel, bool(item->Count()))) return;
  const int count = *item->Count();
  auto write = [this](std::string_view before, int number, std::string_view after = {}) {
    _text += before;
    AppendNumber(_text, number, "n0");
    _text += after;
  };
  // The text buffer is shared by the methods that write labels, so each has to clear it before
  // appending.
  _text.clear();
  // In multi-selection the selected count is left to ShowSelection, and this label falls through
  // to the required or the plain count.
  if (const auto selected = item->SelectedCount(); selected && !_adapter->MultiSelectionEnabled.Value()) {
    write("", *selected);
    if (!_adapter->ShowSelectedCountOnly) write(" / ", count);
  } else if (const auto required = item->RequiredCount()) {
    // ShortAmount goes before the number and the closing tag after it, so the required amount that
    // follows keeps the label's normal colour.
    if (count < required->Value())
      write(ShortAmount, count, "</color>");
    else
      write("", count);
    write(" / ", *required);
  } else {
    write("", count);
  }
  _countLabel->SetText(_text);
}

void UIInventoryItem::ShowMarks() {
  const auto item = Item();
  if (!item) return;
  Show(_equipped, ItemFlags::IsEquipped(*item));
  Show(_locked, ItemFlags::IsLocked(*item));
  Show(_corruptedOverlay, item->IsCorrupted() || ItemFlags::IsCursed(*item));
}

void UIInventoryItem::ShowRarity() {
  if (!Show(_rarityStars, true)) return;
  // Counts down over the children: with 3 stars and 5 children the first three see 3, 2 and 1 and
  // are shown, the others see 0 and -1 and are hidden. An item without stars hides them all.
  int left = ItemFlags::StarsOf(*Item()).value_or(0);
  for (Transform* star : _rarityStars->Children()) star->Object().SetActive(left-- > 0);
}

void UIInventoryItem::ShowLevel() {
  const auto item = Item();
  if (!item) return;
  const auto level = item->Level();
  // No ascending level counts as ascension 0.
  const int ascension = item->AscendingLevel() ? item->AscendingLevel()->Value() : 0;
  Show(_levelHolder, bool(level));
  // The cap rises by ten with each ascension: 10 at ascension 0, 30 at ascension 2.
  const int most = LevelsPerAscension * (ascension + 1);
  if (Show(_levelLabel, bool(level))) {
    WriteLevel(_text, "Lv. {0}", level->Value(), most);
    _levelLabel->SetText(_text);
  }
  if (Show(_levelLabelExtended, bool(level))) {
    WriteLevel(_text, "<color=white>Lv. {0}</color>/{1}", level->Value(), most);
    _levelLabelExtended->SetText(_text);
  }
  // Painted even for an item without a level, so that stars from an earlier item don't remain.
  if (Show(_ascendingStars, true)) PaintAscensionStars(*_ascendingStars, ascension);
}

void UIInventoryItem::ShowDurability() {
  const auto item = Item();
  if (!item) return;
  const auto settings = item->Data<IDurabilitySettings>();
  // Durability is a share of the maximum, and an item without one counts as whole.
  const float share = item->Durability() ? item->Durability()->Value() : 1;
  Show(_durabilityHolder, bool(settings));
  if (_durabilitySlider) _durabilitySlider->SetFill(Clamp01(share));
  if (!Show(_durabilityLabel, bool(settings))) return;
  // The settings can't be null here, since the label is shown only if they exist. With a share of
  // 0.5 and a maximum of 80 the label reads "40/80".
  const int most = settings->CalculateDurability(item);
  _text.clear();
  AppendNumber(_text, share * float(most), "0");
  _text += '/';
  AppendNumber(_text, most, "0");
  _durabilityLabel->SetText(_text);
}
