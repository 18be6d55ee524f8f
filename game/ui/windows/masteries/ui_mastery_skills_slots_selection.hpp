// The strip in the mastery window on which the player chooses the skills of his three slots.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"
#include "game/ui/windows/masteries/i_mastery_skill_data_ui.hpp"

class KorvaneWindow;
class MasteryActiveSkillData;
class UIMasterySkillsSlotsSelectionPanel;
class UiButton;
class UiGroup;
class UiImage;

class UIMasterySkillsSlotsSelection_Slot : public Component, public IMasterySkillDataUI {
 public:
  Event<UIMasterySkillsSlotsSelection_Slot&> Clicked;

  Transform& SlotTransform() const override { return Tf(); }
  Ref<MasterySkillData> SkillData() const override;
  ObservableProperty<std::string>& Slot() const override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> UpdateIcon();

  Ref<UiButton> _button;
  int _slotIndex = 1;
  Ref<UiImage> _icon;
  Ref<MasteryActiveSkillData> _skillData;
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
  Ref<UiGroup> _canvasGroup;  // keeps the focus out while the strip is hidden
  std::vector<Ref<UIMasterySkillsSlotsSelection_Slot>> _slots;
  Ref<UIMasterySkillsSlotsSelectionPanel> _slotsPanel;
  bool _isShown = true;
};
