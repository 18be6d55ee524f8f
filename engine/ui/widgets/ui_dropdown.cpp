/*
 * Builds the list's rows each time it opens and destroys them when it closes. Whether it is open
 * is read from the list object's active state, not from a flag. A row's click closes the list and
 * goes through SetValue, which updates the label and raises Changed.
 */
#include "engine/ui/widgets/ui_dropdown.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_last_resort.hpp"

REGISTER_TYPE(UiDropdown);

void UiDropdown::Describe(Fields& f) {
  UiSelectable::Describe(f);
  f("options", _options);
  f("value", _value);
  f("label", _label);
  f("list", _list);
  f("item", _item);
  f("blockerColor", _blockerColor);
}

void UiDropdown::SetOptions(std::vector<std::string> options) {
  // Open rows hold indices into the old options, so they have to go first.
  Close();
  _options = std::move(options);
  // With no options left this gives -1, and a value of -1 stays as it is.
  _value = std::min(_value, int(_options.size()) - 1);
  Show();
}

void UiDropdown::Set(int index, bool tell) {
  index = std::clamp(index, -1, int(_options.size()) - 1);
  if (index == _value) return;
  _value = index;
  Show();
  if (tell) Changed.Raise(index);
}

void UiDropdown::Show() {
  if (_label) _label->SetText(_value < 0 ? std::string() : _options[size_t(_value)]);
}

void UiDropdown::Open() {
  if (IsOpen() || !_list || !_item || !Interactable()) return;
  // The template itself must not show among its copies.
  _item->SetActive(false);
  // The list is drawn above the rest of its window. A button behind it covers the screen, so that a click outside the
  // list closes it.
  auto& canvas = _list->FindOrAdd<UiCanvas>();
  canvas.SetSortsItself(true);
  canvas.SetSortingLayer("UI");
  canvas.SetOrder(UiCanvas::DrawnOn(Tf())->Order() + 1000);
  SceneObject& back = _list->InScene()->Create<UiRect>("Back", &_list->Tf());
  back.Tf().SetSiblingIndex(0);
  // Otherwise a layout group on the list would place it like a row.
  back.Add<UiLayoutElement>().SetIgnored(true);
  static_cast<UiRect&>(back.Tf()).SetSize({10000, 10000});
  back.Add<UiImage>().SetTint(_blockerColor);
  back.Add<UiButton>().Clicked.Add(this, &UiDropdown::Close);
  back.Add<UiLastResort>();  // or else "down" would lead from a row to this button
  // The button behind takes index 0, so option i has its row at i + 1. Close destroys it along
  // with the rows.
  _rows = {&back};
  for (int i = 0; i < int(_options.size()); ++i) {
    SceneObject& row = Clone(*_item, Place::Under(*_item->Tf().Parent()));
    if (auto text = row.FindBelow<UiText>(true)) text->SetText(_options[size_t(i)]);
    if (auto button = row.FindBelow<UiButton>(true))
      button->Clicked.Add(this, [this, i] {
        // Closes first, so listeners of Changed find the list closed.
        Close();
        SetValue(i);
      });
    row.SetActive(true);
    _rows.push_back(&row);
  }
  _list->SetActive(true);
  // Value 2 selects `_rows[3]`; with no value the first option is selected. A size of 1 means
  // there are no options, only the button behind.
  if (auto* events = UiEvents::Current(); events && events->ShowsFocus() && _rows.size() > 1)
    events->Select(_rows[size_t(std::max(_value, 0)) + 1].Get());
}

void UiDropdown::Close() {
  if (!IsOpen()) return;
  _list->SetActive(false);
  for (auto& row : std::exchange(_rows, {}))
    if (row) row->Destroy();
  // The focused row is gone, so the focus returns to the dropdown.
  if (auto* events = UiEvents::Current(); events && events->ShowsFocus()) events->Select(&Object());
}

void UiDropdown::OnEnabled() {
  UiSelectable::OnEnabled();
  // A list that was left active would count as open.
  if (_list) _list->SetActive(false);
  Show();
}

void UiDropdown::OnDisabled() {
  Close();
  UiSelectable::OnDisabled();
}

void UiDropdown::OnPointerClick(PointerEvent& event) {
  if (event.Button == PointerButton::Left) OnSubmit();
}

void UiDropdown::OnSubmit() {
  if (IsOpen())
    Close();
  else
    Open();
}
