// Marks the way to the window that edits the layout, until the player has been there.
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
