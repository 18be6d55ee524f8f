// A text in the question whether to leave a dungeon. It says what becomes of the run.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class UIDungeonLeaveMessage : public Component {
 public:
  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _label;
};
