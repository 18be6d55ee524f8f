// Turns the arrow of a toggle that folds something away: down while it is open, to the side while it is closed.
#pragma once
#include "engine/tween/tweens.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"

class FoldoutToggle : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override { UpdateState(1); }
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void UpdateState(float progress);
  Ref<UiToggle> _toggle;
  Ref<Transform> _graphic;
  Tween _turn;
};
