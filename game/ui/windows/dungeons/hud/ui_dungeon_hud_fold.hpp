// Folds the panel of a dungeon run away, and remembers it. A badge below it invites the player to try.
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
  Ref<SceneObject> _details, _summary;  // one of them is shown
  float _expandedArrowAngle = 0, _collapsedArrowAngle = 90;
};
