/*
 * Turns a learned node into a working skill on the hero, and handles the mana price and cooldown
 * that such nodes share. Validate checks what the other methods rely on.
 */
#include "game/masteries/mastery_active_skill_data.hpp"

#include "game/player/skills/player_skill_base.hpp"

REGISTER_TYPE(MasteryActiveSkillData);

PlayerSkillBase& MasteryActiveSkillData::AddSkillComponentTo(SceneObject& hero) {
  // SkillType() must not be null here, and its Component must derive from PlayerSkillBase, as the
  // cast doesn't check it.
  auto& skill = static_cast<PlayerSkillBase&>(hero.Add(*SkillType()->Component));
  // Set only after Add returns, so code that runs during Add can't count on it.
  skill.Data = this;
  return skill;
}

void MasteryActiveSkillData::Validate(Checker& check) const {
  MasterySkillData::Validate(check);
  check.Expect(SkillType(), "gives a skill that isn't registered");
  // 0 is allowed and means no price or no wait.
  auto isBelowNone = [](auto value) { return value < 0; };
  check.Expect(std::ranges::none_of(_manaPrice, isBelowNone), "has a manaPrice below 0");
  check.Expect(std::ranges::none_of(_cooldown, isBelowNone), "has a cooldown below 0");
}

void MasteryActiveSkillData::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("manaPrice", _manaPrice);
  f("cooldown", _cooldown);
}

void MasteryActiveSkillData::AddDetails(int level, std::vector<LocString>& lines) const {
  // Free skills get no price row; a cooldown of 0.5 still gets its row below.
  if (int price = AtLevel(_manaPrice, level); price >= 1)
    lines.push_back(LocString("Master", "n-stat", LocString("Master", "Mana Use"), price));
  if (float cooldown = AtLevel(_cooldown, level); cooldown > 0)
    lines.push_back(LocString("Master", "n-stat", LocString("Master", "Skill Cooldown Sec"), cooldown));
}
