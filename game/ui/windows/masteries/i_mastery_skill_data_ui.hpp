// What the panel of skills needs to know of the slot for which it opens.
#pragma once
#include <string>

#include "game/core/observable_property.hpp"

class MasterySkillData;
class Transform;

class IMasterySkillDataUI {
 public:
  virtual ~IMasterySkillDataUI() = default;
  virtual Transform& SlotTransform() const = 0;
  virtual Ref<MasterySkillData> SkillData() const = 0;        // none while it is empty
  virtual ObservableProperty<std::string>& Slot() const = 0;  // in the save
};
