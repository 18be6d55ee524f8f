// One of the hero's three slots for active skills, with the picture of what it holds. There are such buttons in the HUD
// and among the masteries.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class MasteryActiveSkillData;
class UiButton;
class UiImage;

class UISkillSlot : public Component {
 public:
  Ref<MasteryActiveSkillData> SkillData() const { return _skillData; }  // none while it is empty
  ObservableProperty<std::string>& Slot() const;                        // in the save

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void SkillChanged() {}  // its picture may still be on the way

  Ref<UiButton> _button;
  int _slotIndex = 1;

 private:
  Task<> ShowSkill();

  Ref<UiImage> _icon;
  Ref<MasteryActiveSkillData> _skillData;
};
