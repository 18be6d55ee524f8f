// A button for one of the hero's three slots for active skills, with the icon of its skill. The HUD and the mastery
// window have such buttons.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class MasteryActiveSkillData;
class UiButton;
class UiImage;

class UISkillSlot : public Component {
 public:
  Ref<MasteryActiveSkillData> SkillData() const { return _skillData; }  // null while it is empty
  ObservableProperty<std::string>& Slot() const;                        // the saved GUID of the skill

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void SkillChanged() {}  // its picture may still be loading

  Ref<UiButton> _button;
  int _slotIndex = 1;

 private:
  Task<> ShowSkill();

  Ref<UiImage> _icon;
  Ref<MasteryActiveSkillData> _skillData;
};
