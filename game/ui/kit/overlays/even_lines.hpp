// Breaks a long text into lines of similar length, so that it covers less of the HUD and no single word is left over.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/ui/layout_size.hpp"

// Belongs on the object of a UiText. While a window is open, the text takes all the width that it can get: above a
// window's title there is no room for two lines.
class EvenLines : public Component, public ILayoutWish {
 public:
  LayoutSize MeasureX() override;
  LayoutSize MeasureY() override { return {}; }
  int LayoutPriority() const override { return 1; }  // instead of the width that the text asks for

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  float _longest = 640;  // the greatest length of a line
};
