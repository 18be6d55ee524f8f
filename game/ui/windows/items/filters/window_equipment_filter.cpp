#include "game/ui/windows/items/filters/window_equipment_filter.hpp"

#include <algorithm>
#include <array>

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Window_EquipmentFilter);
REGISTER_TYPE(Window_EquipmentFilter_Option);

void Window_EquipmentFilter_Option::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("emptyAlpha", _emptyAlpha);
  f("swatch", _swatch, Fill::Required);
  f("stars", _stars, Fill::Required);
  f("label", _label, Fill::Required);
  f("count", _count, Fill::Required);
  f("selected", _selected, Fill::Required);
}

void Window_EquipmentFilter_Option::Show(bool swatch, int stars) {
  _swatch->Object().SetActive(swatch);
  _label->Object().SetActive(stars == 0);
  for (Transform* star : _stars->Children()) star->Object().SetActive(stars-- > 0);
}

void Window_EquipmentFilter_Option::SetType(LocString name) {
  Show(false, 0);
  _label->Subscribe(std::move(name));
}

void Window_EquipmentFilter_Option::SetRarity(Color color, LocString name) {
  Show(true, 0);
  _swatch->SetTint({color.R, color.G, color.B, 1});
  _label->Subscribe(std::move(name));
}

void Window_EquipmentFilter_Option::SetGrade(int stars) { Show(false, stars); }

void Window_EquipmentFilter_Option::SetState(bool selected, int count) {
  _selected->SetActive(selected);
  _count->SetText(std::to_string(count));
  _canvasGroup->SetAlpha(selected || count > 0 ? 1 : _emptyAlpha);
}

void Window_EquipmentFilter::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("optionTemplate", _optionTemplate, Fill::Required);
  f("reset", _reset, Fill::Required);
  f("done", _done, Fill::Required);
  f("nothingOffered", _nothingOffered, Fill::Required);
  f("frame", _frame, Fill::Required);
  f("options", _options, Fill::Child);
  f("typesSection", _typesSection, Fill::Required);
  f("typesContainer", _typesContainer, Fill::Required);
  f("raritiesSection", _raritiesSection, Fill::Required);
  f("raritiesContainer", _raritiesContainer, Fill::Required);
  f("gradesSection", _gradesSection, Fill::Required);
  f("gradesContainer", _gradesContainer, Fill::Required);
}

void Window_EquipmentFilter::Initialize(Ptr<Filter> filter, std::vector<Ptr<IInventoryItem>> items,
                                        ItemCategory category) {
  _filter = std::move(filter);
  _items = std::move(items);
  _title->Subscribe(LocString("Master", "equipment-filter-title", category.DisplayName()));
  Build();
  FitFrame();
  _reset->Clicked.Set(this, [this] { _filter->Reset(); });
  _done->Clicked.Set(this, [this] { Close(); });
  _filter->Changed.Set(this, &Window_EquipmentFilter::Refresh);
  Refresh();
}

// In the order in which they are met. A single one is no choice.
template <class T>
std::vector<T> Window_EquipmentFilter::Offered(T (*valueOf)(const IInventoryItem&), T nothing) const {
  std::vector<T> values;
  for (auto& item : _items)
    if (const T value = valueOf(*item);
        value != nothing && std::find(values.begin(), values.end(), value) == values.end())
      values.push_back(value);
  if (values.size() == 1) values.clear();
  return values;
}

template <class T>
Window_EquipmentFilter_Option& Window_EquipmentFilter::Spawn(Transform& container, T value, void (Filter::*toggle)(T),
                                                             bool (Filter::*has)(T) const,
                                                             int (Filter::*count)(Filter::Items, T) const) {
  auto& option = Clone(*_optionTemplate, Place::Under(container));
  option.Object().Name = "option";
  option.Button().Clicked.Add(this, [=, this] { (*_filter.*toggle)(value); });
  _refreshOptions.Add(&option, [=, this](Window_EquipmentFilter_Option& shown) {
    shown.SetState((*_filter.*has)(value), (*_filter.*count)(_items, value));
  });
  return option;
}

void Window_EquipmentFilter::Build() {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  const std::array rarityOrder{styles.Normal(), styles.Magic(),  styles.Rare(),
                               styles.Unique(), styles.Mythic(), styles.Legendary()};
  auto types = Offered(&Filter::TypeOf, ItemCategory::None);
  auto rarities = Offered(&Filter::RarityOf, Filter::Rarity());
  auto grades = Offered(&Filter::GradeOf, 0);
  std::ranges::sort(types, {}, &ItemCategory::Index);
  std::ranges::stable_sort(rarities, {},
                           [&](auto& rarity) { return std::find(rarityOrder.begin(), rarityOrder.end(), rarity); });
  std::ranges::sort(grades, std::greater());
  _filter->KeepOnly(types, rarities, grades);

  for (auto type : types)
    Spawn(*_typesContainer, type, &Filter::ToggleType, &Filter::HasType, &Filter::CountType)
        .SetType(type.DisplayName());
  for (auto rarity : rarities)
    Spawn(*_raritiesContainer, rarity, &Filter::ToggleRarity, &Filter::HasRarity, &Filter::CountRarity)
        .SetRarity(rarity->GradientColor(), rarity->StyleName());
  for (int grade : grades)
    Spawn(*_gradesContainer, grade, &Filter::ToggleGrade, &Filter::HasGrade, &Filter::CountGrade).SetGrade(grade);
  _typesSection->SetActive(!types.empty());
  _raritiesSection->SetActive(!rarities.empty());
  _gradesSection->SetActive(!grades.empty());
  _nothingOffered->SetActive(_refreshOptions.IsEmpty());
}

void Window_EquipmentFilter::FitFrame() {
  UiCanvas::FlushAll();
  const float spare = std::max(-_options->Overflow().Y, 0.f);
  _frame->SetLength(Axis::Y, _frame->Length(Axis::Y) - spare);
}

void Window_EquipmentFilter::Refresh() {
  _refreshOptions.Raise();
  _reset->SetInteractable(_filter->ActiveCount() > 0);
}
