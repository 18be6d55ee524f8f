/*
 * Loads and describes the nodes that give the hero an active skill. Besides the values per level,
 * they hold the skill's settings for animation, sound, effects and movement, which don't depend on
 * the level. Each AddDetails() first calls the base class, so the lines common to active skills
 * come before the node's own.
 */
#include "game/masteries/rogue/rogue_skill_nodes.hpp"

REGISTER_TYPE(RogueMastery_FistfulOfSand);
REGISTER_TYPE(RogueMastery_KnifeThrow);
REGISTER_TYPE(RogueMastery_ShadowStep);

void RogueMastery_FistfulOfSand::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  // These three lists hold a value per level, and the length of the first sets MaxLevel().
  f("blindDuration", _blindDuration);
  f("coneAngle", _coneAngle);
  f("reach", _reach);
  f("targetFrontDot", TargetFrontDot);
  f("throwState", ThrowState);
  f("releaseTime", ReleaseTime);
  f("exitTime", ExitTime);
  f("throwSfx", ThrowSfx);
  f("dustVfx", DustVfx);
  f("dustRange", DustRange);
  f("dustLifetime", DustLifetime);
  f("blindVfx", BlindVfx);
  f("blindVfxAboveHead", BlindVfxAboveHead);
  f("blindPopupColor", BlindPopupColor);
}

void RogueMastery_FistfulOfSand::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(LocString("Mastery", "Rogue-FistfulOfSand-Blind-Detail", BlindDurationAt(level)));
}

void RogueMastery_KnifeThrow::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  // The number of knives is also the skill's capacity, which Capacity() keeps at 1 or more even if
  // the node isn't learned.
  f("knives", _knives);
  f("pierceDamage", _pierceDamage);
  f("rightHandState", RightHandState);
  f("leftHandState", LeftHandState);
  f("exitTime", ExitTime);
  f("throwSfx", ThrowSfx);
  f("projectile", Projectile);
  f("speed", Speed);
  f("gravityScale", GravityScale);
  f("pointBlankDistance", PointBlankDistance);
  f("hiddenFor", HiddenFor);
}

void RogueMastery_KnifeThrow::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  // The plus sign is added by hand because this format has none: 12.5 reads "+12.5" and 12 reads
  // "+12".
  lines.push_back(LocString("Master", "n-stat", LocString("Master", "Pierce"),
                            "+" + NumberText(AtLevel(_pierceDamage, level), "0.#")));
  lines.push_back(LocString("Mastery", "Rogue-KnifeThrow-Knives-Detail", AtLevel(_knives, level)));
}

void RogueMastery_ShadowStep::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("backstabWindow", _backstabWindow);
  f("targetDistance", TargetDistance);
  f("targetFrontDot", TargetFrontDot);
  f("bossWindowScale", BossWindowScale);
  f("behindGap", BehindGap);
  f("sideAngles", SideAngles);
  f("spotMaxStep", SpotMaxStep);
  f("pathSampleStep", PathSampleStep);
  f("dashSpeed", DashSpeed);
  f("minDashDuration", MinDashDuration);
  f("dashState", DashState);
  f("dashMaterial", DashMaterial);
  f("dashStartSfx", DashStartSfx);
  f("dashEndSfx", DashEndSfx);
}

// The window shown is the one before BossWindowScale, so the text doesn't tell that bosses have a
// scale of their own.
void RogueMastery_ShadowStep::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(LocString("Mastery", "Rogue-ShadowStep-Window-Detail", AtLevel(_backstabWindow, level)));
}
