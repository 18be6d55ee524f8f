// Says beside the question whether to leave a dungeon what becomes of the run.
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
