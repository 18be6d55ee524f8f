// One numbered place for a tree that the hero follows. A tap opens the tree, or shows what unlocks the place.
#pragma once
#include "engine/core/event.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_skill_presenter.hpp"

class MasteryData;
class Tooltip;

class Window_Masteries_ActiveMasterySlotIndicator : public Component {
 public:
  MasteryWindowMode Mode = MasteryWindowMode::Upgrade;  // in which the tree opens
  Ptr<MasteryData> ShownMastery;                        // the tree whose place is marked
  Callback<Task<bool>()> ExitValidation;                // called before a tap closes the window; false keeps it open

  Ptr<MasteryData> Mastery() const { return _mastery; }  // null: no tree is in this place
  bool IsSelected() const { return _mastery && _mastery == ShownMastery; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> UpdateUI();
  Task<> Tap();

  Ref<UiButton> _button;
  Ref<Tooltip> _tooltip;
  int _slot = 1;
  LocString _lockedTooltip;
  int _requiredLevel = 0;
  Ref<SceneObject> _lock, _selection, _free;
  Ref<UiImage> _masteryIcon;

  Ptr<MasteryData> _mastery;
};
