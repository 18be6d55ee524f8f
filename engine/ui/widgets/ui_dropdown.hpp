// A dropdown: the player chooses one of several texts from a list that opens.
#pragma once
#include <string>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/math/color.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiText;

class UiDropdown : public UiSelectable, public IPointerClick, public ISubmit {
 public:
  const std::vector<std::string>& Options() const { return _options; }
  void SetOptions(std::vector<std::string> options);  // without an event, even if the value has to change
  int Value() const { return _value; }                // -1: none
  void SetValue(int index) { Set(index, true); }
  void SetValueQuietly(int index) { Set(index, false); }
  Event<int> Changed;

  bool IsOpen() const { return _list && _list->ActiveSelf(); }
  void Open();
  void Close();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit() override;
  void Describe(Fields& f) override;

 private:
  void Set(int index, bool tell);
  void Show();
  std::vector<std::string> _options;
  int _value = -1;
  Color _blockerColor = Color::Clear;  // covers the screen behind the open list
  Ref<UiText> _label;
  Ref<SceneObject> _list;  // inactive while it is closed
  Ref<SceneObject> _item;  // a button with a text, which is copied for each row
  std::vector<Ref<SceneObject>> _rows;
};
