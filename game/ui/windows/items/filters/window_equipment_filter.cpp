/*
 * Builds one option for each value found in the items and ties it to the caller's filter.
 * Initialize runs Build, fits the frame to the result and then refreshes. After that, a click
 * toggles a value in the filter, the filter's Changed calls Refresh, and _refreshOptions makes
 * each option read its state and count again. The options themselves are not rebuilt when the
 * choice changes.
 */
#include "game/ui/windows/items/filters/window_equipment_filter.hpp"

#include <algorithm>
#include <array>

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/filters/window_equipment_filter_parts.hpp"

REGISTER_TYPE(Window_EquipmentFilter);

void Window_EquipmentFilter::TypeIcon::Describe(Fields& f) {
  f("category", Category);
  f("icon", Icon, Fill::Required);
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
  f("lootTabsSection", _lootTabsSection, Fill::Required);
  f("lootTabs", _lootTabs, Fill::Child);
  f("lootHint", _lootHint, Fill::Required);
  f("typeIcons", _typeIcons);
  f("defaultTypeIcon", _defaultTypeIcon);
}

void Window_EquipmentFilter::Initialize(Ptr<Filter> filter, std::vector<Ptr<IInventoryItem>> items,
                                        ItemCategory category) {
  _filter = std::move(filter);
  _items = std::move(items);
  _lootTabsSection->SetActive(false);
  _title->Subscribe(LocString("Master", "equipment-filter-title", category.DisplayName()));
  Build();
  FitFrame();
  _reset->Clicked.Set(this, [this] { _filter->Reset(); });
  _done->Clicked.Set(this, [this] { Close(); });
  _filter->Changed.Set(this, &Window_EquipmentFilter::Refresh);
  // The options are spawned without a state, so they need this first refresh even if the filter
  // hasn't changed.
  Refresh();
}

// Returns the different values of the items, in the items' order. Empty if there is only one, which is no choice.
template <class T>
std::vector<T> Window_EquipmentFilter::Offered(T (*valueOf)(const IInventoryItem&), T nothing) const {
  std::vector<T> values;
  // Items that have the value `nothing` are skipped. Grades 3, 0, 3, 5 give {3, 5}; grades 3, 0, 3
  // leave only {3}, which is then cleared.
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
  auto& option = NewOption(container);
  option.Button().Clicked.Add(this, [=, this] { (*_filter.*toggle)(value); });
  // The option is registered as the listener and comes back as `shown`. The value and the member
  // pointers are captured by copy, because the callback outlives this call.
  _refreshOptions.Add(&option, [=, this](Window_EquipmentFilter_Option& shown) {
    shown.SetState((*_filter.*has)(value), (*_filter.*count)(_items, value));
  });
  return option;
}

Window_EquipmentFilter_Option& Window_EquipmentFilter::NewOption(Transform& container) {
  auto& option = Clone(*_optionTemplate, Place::Under(container));
  option.Object().Name = "option";
  return option;
}

void Window_EquipmentFilter::Build() {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  const std::array rarityOrder{styles.Normal(), styles.Magic(),     styles.Rare(),  styles.Unique(),
                               styles.Mythic(), styles.Legendary(), styles.Relic(), styles.Quest()};
  auto types = Offered(&Filter::TypeOf, ItemCategory::None);
  auto rarities = Offered(&Filter::RarityOf, Filter::Rarity());
  auto grades = Offered(&Filter::GradeOf, 0);
  std::ranges::sort(types, {}, &ItemCategory::Index);
  // Sorts by the position in rarityOrder. A style that isn't listed there yields end() and so
  // comes last, and the stable sort keeps several such styles in the items' order.
  std::ranges::stable_sort(rarities, {},
                           [&](auto& rarity) { return std::find(rarityOrder.begin(), rarityOrder.end(), rarity); });
  std::ranges::sort(grades, std::greater());
  // These are exactly the values that get an option below. A kind with a single value is passed as
  // an empty list, since Offered has cleared it.
  _filter->KeepOnly(types, rarities, grades);

  for (auto type : types)
    Spawn(*_typesContainer, type, &Filter::ToggleType, &Filter::HasType, &Filter::CountType)
        .SetType(IconFor(type), type.DisplayName());
  for (auto rarity : rarities)
    Spawn(*_raritiesContainer, rarity, &Filter::ToggleRarity, &Filter::HasRarity, &Filter::CountRarity)
        .SetRarity(rarity->GradientColor(), rarity->StyleName());
  for (int grade : grades)
    Spawn(*_gradesContainer, grade, &Filter::ToggleGrade, &Filter::HasGrade, &Filter::CountGrade).SetGrade(grade);
  _typesSection->SetActive(!types.empty());
  _raritiesSection->SetActive(!rarities.empty());
  _gradesSection->SetActive(!grades.empty());
  // Each spawned option adds a listener, so an empty event means that no kind offers a choice.
  _nothingOffered->SetActive(_refreshOptions.IsEmpty());
}

Ptr<Sprite> Window_EquipmentFilter::IconFor(ItemCategory type) const {
  // An exact match is sought through the whole list first, so it wins even over an earlier entry
  // that matches only by Is.
  for (auto& entry : _typeIcons)
    if (entry.Category == type) return entry.Icon;
  // The first match wins here, so the order of _typeIcons matters when several entries match.
  for (auto& entry : _typeIcons)
    if (type.Is(entry.Category)) return entry.Icon;
  return _defaultTypeIcon;
}

void Window_EquipmentFilter::FitFrame() {
  // The options and sections have just changed, and the measurements below depend on their layout.
  UiCanvas::FlushAll();
  // A negative overflow is unused height. At -120 the frame becomes 120 shorter; at 50 the spare
  // height is 0 and the frame keeps its length, so it never grows here.
  const float spare = std::max(-_options->Overflow().Y, 0.f);
  _frame->SetLength(Axis::Y, _frame->Length(Axis::Y) - spare);
}

void Window_EquipmentFilter::Refresh() {
  _refreshOptions.Raise();
  _reset->SetInteractable(_filter->ActiveCount() > 0);
}
