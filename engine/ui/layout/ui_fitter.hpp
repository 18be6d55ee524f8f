// Makes its own rectangle as large as what it shows or holds: by default only in height.
#pragma once
#include "engine/ui/ui_rect.hpp"

class UiFitter : public Component {
 public:
  bool Width() const { return _width; }
  bool Height() const { return _height; }
  void Fit(bool width, bool height);

  void OnEnabled() override { Area().MarkLayout(); }
  void OnDisabled() override { Area().MarkLayout(); }
  void Describe(Fields& f) override {
    f("width", _width);
    f("height", _height);
  }

 private:
  friend class LayoutPass;
  void Apply(Axis axis);
  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  bool _width = false, _height = true;
};
