/*
 * Gives spent points back to the current hero, for attributes or for masteries. Both potions work
 * alike: they take the points off the records, add up what was taken and credit the sum to
 * FreePoints once. The drinking sounds run detached, so the points are back without waiting for
 * them.
 */
#include "game/items/usable/respec_potions.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(RespecPotion);
REGISTER_TYPE(MasteryRespecPotion);

StatLines RespecPotionBase::GetSources() const {
  return {MasterText("Chests"), MasterText("Merchants"), MasterText("Mystery Shop")};
}

StatLines RespecPotionBase::Explained(IInventoryItem& item, LocString purpose, LocString hint) const {
  return CountAnd(item, {purpose, LocalizedStatEntryElements::SpaceDelimiter, MasterText("item-desc-tooltip", hint)});
}

Task<> RespecPotionBase::PlayDrinking() {
  constexpr double UntilGulp = 0.2;
  co_await SoundManager::PlaySfx2D("AudioEffect-dye-bottle-consume");
  // The pause separates the bottle's sound from the gulp.
  co_await Wait::Seconds(UntilGulp, SoundManager::Instance);
  co_await SoundManager::PlaySfx2D("AudioEffect-potion-drink");
}

StatLines RespecPotion::GetLocalizedStats(IInventoryItem& item) const {
  return Explained(item, MasterText("RespecPotion purpose"), MasterText("RespecPotion hint"));
}

void RespecPotion::ConsumeInternal(int countToUse) {
  Stats& stats = Facade::Storage->CurrentCharacterStorage().Progress.Player.Stats;
  int freed = 0;
  for (auto& attribute : stats.ShallowQuery<StatPoints>()) {
    // No attribute loses more than it has. Two potions on attributes with 3, 0 and 5 points take
    // 2, 0 and 2 and free 4. The outer bound keeps a negative value from being raised.
    const int taken = std::max(std::min(attribute.Points.Value(), countToUse), 0);
    attribute.Points -= taken;
    freed += taken;
  }
  stats.FreePoints += freed;
  PlayDrinking().Detach();
}

StatLines MasteryRespecPotion::GetLocalizedStats(IInventoryItem& item) const {
  return Explained(item, LocString("Items", "MasteryRespecPotion purpose"),
                   LocString("Items", "MasteryRespecPotion hint"));
}

// The count is ignored because one potion already clears everything, which is why AllowMultiUse is
// false.
void MasteryRespecPotion::ConsumeInternal(int) {
  Masteries& masteries = Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries;
  for (auto& slot : masteries.ActiveSkillSlots.Items()) slot.RestoreToDefaultValue();
  int freed = 0;
  for (auto& skill : masteries.Query<MasterySkill>()) {
    // The points have to be summed before the resets below erase them; temporary points are
    // refunded as well.
    freed += skill.Level + skill.TemporaryMasteryPoints;
    skill.Level.RestoreToDefaultValue();
    skill.TemporaryMasteryPoints.RestoreToDefaultValue();
  }
  masteries.FreePoints += freed;
  PlayDrinking().Detach();
}
