#include "game/items/modifiers/level_up_modifier_base.hpp"

#include "game/items/views/i_inventory_item.hpp"
#include "game/services/facade.hpp"

void LevelUpModifierBase::AttachFirst(IInventoryItem& item, bool (*fits)(ItemModifierBase*)) {
  for (auto& modifier : Facade::Modifiers)
    if (fits(modifier.Get())) {
      modifier->InitializeNewModifier(item);
      return;
    }
}

int LevelUpModifierBase::LevelsGained(const IInventoryItem& item, int addExpPreview) {
  const auto experience = item.ExperienceLevel();
  return experience ? experience->CalculateLevel(experience->Experience + addExpPreview) - 1 : 0;
}

LevelUpModifierStat LevelUpModifierBase::Row(LocString name, float value, float previewValue,
                                             std::string_view pattern) {
  return {std::move(name), value, previewValue, NumberText(value, pattern), NumberText(previewValue, pattern)};
}

LocString LevelUpModifierBase::GainLine(LocString name, float gain, std::string_view pattern) {
  return MasterText("n-stat-neutral", name, "+" + NumberText(gain, pattern));
}
