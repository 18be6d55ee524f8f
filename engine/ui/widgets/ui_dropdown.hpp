// One of several texts, picked from a list that opens below.
#pragma once
#include <string>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiText;

class UiDropdown : public UiSelectable, public IPointerClick, public ISubmit {
 public:
  const std::vector<std::string>& Options() const { return _options; }
  void SetOptions(std::vector<std::string> options);
  int Value() const { return _value; }  // -1: none
  void SetValue(int index) { Set(index, true); }
  void SetValueQuietly(int index) { Set(index, false); }
  Event<int> Changed;

  bool IsOpen() const;
  void Open();
  void Close();

  void OnDisabled() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit() override;
  void Describe(Fields& f) override;

 private:
  void Set(int index, bool tell);
  std::vector<std::string> _options;
  int _value = -1;
  Ref<UiText> _label;
  Ref<SceneObject> _item;  // the model of its rows, in the list that opens
  Ref<SceneObject> _list;
};
