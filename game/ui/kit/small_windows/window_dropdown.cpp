#include "game/ui/kit/small_windows/window_dropdown.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(Window_Dropdown_Option);
REGISTER_TYPE(Window_Dropdown);

void Window_Dropdown_Option::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("label", _label, Fill::Required);
  f("selected", _selected, Fill::Required);
}

void Window_Dropdown_Option::Set(LocString name, bool isSelected) {
  _label->Subscribe(std::move(name));
  _selected->SetActive(isSelected);
}

void Window_Dropdown::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("optionPrefab", _optionPrefab, Fill::Required);
  f("optionsContainer", _optionsContainer, Fill::Required);
  f("spacer", _spacer, Fill::Required);
}

void Window_Dropdown::Initialize(LocString title, const std::vector<LocString>& options, int selectedIndex,
                                 Callback<void(int)> selected) {
  _title->Subscribe(std::move(title));
  for (auto old : std::exchange(_options, {})) {
    old->Object().SetActive(false);
    old->Object().Destroy();
  }
  for (int i = 0; i < int(options.size()); ++i) {
    auto& option = Clone(*_optionPrefab, Place::Under(*_optionsContainer));
    option.Set(options[size_t(i)], i == selectedIndex);
    option.Button().Clicked.Add(this, [this, i, selected] { Select(i, selected); });
    option.Object().SetActive(true);
    _options.push_back(&option);
    if (i == 0 || i == selectedIndex) Focus = &option.Object();
  }
  _spacer->SetSiblingIndex(int(_spacer->Parent()->Children().size()) - 1);
}

void Window_Dropdown::Select(int index, const Callback<void(int)>& selected) {
  Guarded(this, [&] { selected(index); });
  InternalClose();
}
