#include "game/masteries/mastery_active_skill_data.hpp"

REGISTER_TYPE(MasteryActiveSkillData);

void MasteryActiveSkillData::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("manaPrice", _manaPrice);
  f("cooldown", _cooldown);
}

void MasteryActiveSkillData::AddDetails(int level, std::vector<LocString>& lines) const {
  if (int price = AtLevel(_manaPrice, level); price >= 1)
    lines.push_back(LocString("Master", "n-stat", LocString("Master", "Mana Use"), price));
  if (float cooldown = AtLevel(_cooldown, level); cooldown > 0)
    lines.push_back(LocString("Master", "n-stat", LocString("Master", "Skill Cooldown Sec"), cooldown));
}
