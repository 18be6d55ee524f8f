// The colours of the console, by the names of what they are for.
#pragma once
#include "engine/ui/theme/theme.hpp"

// A section of the console may have colours of its own: "Dashboard_Font" is what the theme says, or else its "Font".
class UITheme : public Asset {
 public:
  Color ColorOf(std::string_view name) const;

  void Validate(Checker& check) const override;
  void Describe(Fields& f) override { f("colors", _colors); }

 private:
  ByName<Color> _colors;
};
