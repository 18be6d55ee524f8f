// A dot on the button that opens the window for editing the layout. Hidden once that window has been opened.
#pragma once
#include "engine/scene/component.hpp"

class UIMobileControlsDot : public Component {
 public:
  void Show();

  void OnCreated() override;
  void OnEnabled() override { Show(); }
  void Describe(Fields& f) override { f("dot", _dot, Fill::Required); }

 private:
  Ref<SceneObject> _dot;
};
