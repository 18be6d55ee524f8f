// A small hint. Its owner shows it and, by default, any press hides it.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class Tooltip : public Component {
 public:
  void Show(LocString text = {});  // an empty text keeps the last one
  void Hide();
  bool IsShown() const { return _shown; }

  void OnFirstFrame() override;
  void Describe(Fields& f) override {
    f("label", _label, Fill::Child);
    f("hideOnAnyPress", _hideOnAnyPress);
  }

 private:
  Task<> Leave();

  Ref<UILocalizedLabel> _label;
  bool _hideOnAnyPress = true;
  bool _shown = false;
};
