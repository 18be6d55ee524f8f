// The part of the mastery window in which the player chooses the skills of his three slots.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"
#include "game/ui/windows/masteries/ui_skill_slot.hpp"

class KorvaneWindow;
class UIMasterySkillsSlotsSelectionPanel;
class UiGroup;

class UIMasterySkillsSlotsSelection_Slot : public UISkillSlot {
 public:
  Event<UIMasterySkillsSlotsSelection_Slot&> Clicked;
  void OnCreated() override;
};

class UIMasterySkillsSlotsSelection : public Component {
 public:
  void Show();
  void Hide();
  bool IsInSelection() const;
  void HideSelection();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OpenSlotsPanel(UIMasterySkillsSlotsSelection_Slot& slot);

  Ref<KorvaneWindow> _window;
  Ref<UiGroup> _canvasGroup;  // keeps the focus out while the slots are hidden
  std::vector<Ref<UIMasterySkillsSlotsSelection_Slot>> _slots;
  Ref<UIMasterySkillsSlotsSelectionPanel> _slotsPanel;
  bool _isShown = true;
};
