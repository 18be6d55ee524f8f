// The button that collapses and expands the panel of a dungeon run. The state is saved. A badge invites the player to
// try the button.
#pragma once
#include "game/ui/kit/widgets/ui_alert.hpp"

class UiButton;
class UiRect;

class UIDungeonHudFold : public Component, public IAlertSource {
 public:
  int Count() const override;

  void OnCreated() override;
  void OnFirstFrame() override { Apply(); }
  void Describe(Fields& f) override;

 private:
  void Toggle();
  void Apply();

  Ref<UiButton> _button;
  Ref<UiRect> _arrow;
  Ref<SceneObject> _details, _summary;  // the first is shown while expanded, the second while collapsed
  float _expandedArrowAngle = 0, _collapsedArrowAngle = 90;
};
