// The colours of the console, by name.
#pragma once
#include "engine/ui/theme/theme.hpp"

// A section of the console may have its own colours: if there is no "Dashboard_Font", the dashboard uses "Font".
class UITheme : public Asset {
 public:
  Color ColorOf(std::string_view name) const;

  void Validate(Checker& check) const override;
  void Describe(Fields& f) override { f("colors", _colors); }

 private:
  ByName<Color> _colors;
};
