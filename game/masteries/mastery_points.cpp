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
int MasteryPoints::Added() { return SumOfAll(&MasterySkill::TemporaryMasteryPoints); }
int MasteryPoints::Removed() { return SumOfAll(&MasterySkill::TemporaryRemoveMasteryPoints); }
int MasteryPoints::Free() { return OfHero().FreePoints - Added() + Removed(); }

void MasteryPoints::Apply() {
  Masteries& masteries = OfHero();
  for (auto& skill : masteries.Query<MasterySkill>()) {
    const int added = skill.TemporaryMasteryPoints, removed = skill.TemporaryRemoveMasteryPoints;
    skill.TemporaryMasteryPoints.RestoreToDefaultValue();
    skill.TemporaryRemoveMasteryPoints.RestoreToDefaultValue();
    skill.Level += added - removed;
    masteries.FreePoints += removed - added;
    masteries.TotalDowngradedPoints += removed;
  }
  Applied.RaiseGuarded();
}

void MasteryPoints::Discard() {
  Masteries& masteries = OfHero();
  for (auto& skill : masteries.Query<MasterySkill>()) {
    skill.TemporaryMasteryPoints.RestoreToDefaultValue();
    skill.TemporaryRemoveMasteryPoints.RestoreToDefaultValue();
  }
  for (auto& slot : masteries.ActiveSkillSlots.Items()) {
    const Ptr<MasteryActiveSkillData> skill = Facade::MasterySkills.Find(slot.Value());
    if (skill && skill->StoreMasterySkill().Level == 0) slot.RestoreToDefaultValue();
  }
}
