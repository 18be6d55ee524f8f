// A line that an item would lose, struck through.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class UIDetailsDescriptionCrossedLinePresenter : public Component {
 public:
  void Present(const LocString& line);  // follows the language
  void Show(std::string_view text);     // without the text's own colours
  void Release() { _line = nullptr; }
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _label;
  Color _strikeColor{1, 0.54f, 0.42f, 1};
  Subscription _line;
};
