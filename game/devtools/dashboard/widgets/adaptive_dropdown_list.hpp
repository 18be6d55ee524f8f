// Fits the size of an opened dropdown list to its entries, and keeps the list inside the screen.
#pragma once
#include "engine/ui/ui_rect.hpp"

class AdaptiveDropdownList : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override { _lateUpdate = true; }
  void OnLateFrame() override;
  void Describe(Fields& f) override { f("content", _content, Fill::Required); }

 private:
  void Fit();
  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  Ref<UiRect> _content;  // as high as all entries
  Vec2 _designedPosition;
  bool _lateUpdate = false;
};
