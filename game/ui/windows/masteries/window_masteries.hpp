// The overview, in which the player picks a mastery tree.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class MasteryData;

class Window_Masteries : public KorvaneWindow {};

// The card of one tree.
class UISelectMasteryButton : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> OpenTree();

  Ref<UiButton> _button;
  Ptr<MasteryData> _masteryData;
  Ref<SceneObject> _selected;  // shown once the hero follows this tree
};
