#include "game/masteries/mastery_points.hpp"

#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static int SumOfAll(ObservableProperty<int> MasterySkill::*points) {
  int sum = 0;
  for (auto& skill : MasteryPoints::OfHero().Query<MasterySkill>()) sum += skill.*points;
  return sum;
}

Masteries& MasteryPoints::OfHero() { return Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries; }
int MasteryPoints::AllTempPoints() { return SumOfAll(&MasterySkill::TemporaryMasteryPoints); }
int MasteryPoints::AllRemovePoints() { return SumOfAll(&MasterySkill::TemporaryRemoveMasteryPoints); }
int MasteryPoints::Free() { return OfHero().FreePoints - AllTempPoints() + AllRemovePoints(); }

// The tentative points are cleared without notifying, so that listeners never see an intermediate level.
void MasteryPoints::ApplyAll() {
  Masteries& masteries = OfHero();
  const int added = AllTempPoints(), removed = AllRemovePoints();
  for (auto& skill : masteries.Query<MasterySkill>()) {
    const int level = skill.Level + skill.TemporaryMasteryPoints - skill.TemporaryRemoveMasteryPoints;
    skill.TemporaryMasteryPoints.SetValueWithoutNotify(0);
    skill.TemporaryRemoveMasteryPoints.SetValueWithoutNotify(0);
    skill.Level = level;
  }
  masteries.FreePoints += removed - added;
  masteries.TotalDowngradedPoints += removed;
  Applied.RaiseGuarded();
}

void MasteryPoints::Discard() {
  for (auto& skill : OfHero().Query<MasterySkill>()) {
    skill.TemporaryMasteryPoints.RestoreToDefaultValue();
    skill.TemporaryRemoveMasteryPoints.RestoreToDefaultValue();
  }
  EmptyUnlearnedSlots();
}

void MasteryPoints::EmptyUnlearnedSlots() {
  for (auto& slot : OfHero().ActiveSkillSlots.Items()) {
    const Ptr<MasteryActiveSkillData> skill = Facade::MasterySkills.Find(slot.Value());
    if (skill && skill->StoreMasterySkill().Level == 0) slot.RestoreToDefaultValue();
  }
}
