// A window with a list of options. It reports the selected option and closes.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UILocalizedLabel;

class Window_Dropdown_Option : public Component {
 public:
  UiButton& Button() const { return *_button; }
  void Set(LocString name, bool isSelected);
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _label;
  Ref<SceneObject> _selected;
};

class Window_Dropdown : public KorvaneWindow {
 public:
  void Initialize(LocString title, const std::vector<LocString>& options, int selectedIndex,
                  Callback<void(int)> selected);
  void Select(int index, const Callback<void(int)>& selected);

  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _title;
  Ref<Window_Dropdown_Option> _optionPrefab;
  Ref<Transform> _optionsContainer, _spacer;
  std::vector<Ref<Window_Dropdown_Option>> _options;
};
