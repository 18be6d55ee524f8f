/*
 * Describes the fields and rows of the nodes for shield counter-attacks and the last swing of a
 * combo. ShieldAnswer owns the cooldown that it shares with ShieldRespite, so ShieldRespite looks
 * it up through the tree when it writes its rows. Both build that row with CooldownDetail and so
 * show the same number.
 */
#include "game/masteries/defense/shield_strike_nodes.hpp"

#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DefenseMastery_ShieldAnswer);
REGISTER_TYPE(DefenseMastery_ShieldRespite);
REGISTER_TYPE(DefenseMastery_ShieldBreach);

void DefenseMastery_ShieldAnswer::Describe(Fields& f) {
  DefenseMasterySkillData::Describe(f);
  f("manaRestore", _manaRestore);
  // One number for all levels, unlike manaRestore.
  f("sharedCooldown", _sharedCooldown);
  f("pipColor", _pipColor);
  f("popupColor", _popupColor);
}

void DefenseMastery_ShieldAnswer::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-ShieldAnswer-Detail", AtLevel(_manaRestore, level)));
  lines.push_back(CooldownDetail(_sharedCooldown));
}

void DefenseMastery_ShieldRespite::Describe(Fields& f) {
  DefenseMasterySkillData::Describe(f);
  f("hpRestorePercentage", _hpRestorePercentage);
}

void DefenseMastery_ShieldRespite::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(
      LocString("Mastery", "Defense-ShieldRespite-Detail", NumberText(AtLevel(_hpRestorePercentage, level), "0%")));
  // If the tree or its ShieldAnswer isn't there, only the health row is written. With a shared
  // cooldown of 4, both nodes show 4.
  const auto tree = Mastery().As<DefenseMasteryData>();
  if (tree && tree->ShieldAnswer)
    lines.push_back(DefenseMastery_ShieldAnswer::CooldownDetail(tree->ShieldAnswer->SharedCooldown()));
}

void DefenseMastery_ShieldBreach::Describe(Fields& f) {
  DefenseMasterySkillData::Describe(f);
  f("popupColor", _popupColor);
}

void DefenseMastery_ShieldBreach::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-ShieldBreach-Detail"));
}
