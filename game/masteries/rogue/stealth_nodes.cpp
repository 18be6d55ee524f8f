/*
 * Binds the level tables of both nodes to named fields and turns the values at a given level into
 * lines of skill text. Notice and speed scales become whole percentages, so 0.85 is shown as 85,
 * while the ambush scale and the ranges are passed on as they are.
 */
#include "game/masteries/rogue/stealth_nodes.hpp"

REGISTER_TYPE(RogueMastery_Crouch);
REGISTER_TYPE(RogueMastery_HidingSpot);

void RogueMastery_Crouch::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("noticeScale", _noticeScale);
  f("speedScale", _speedScale);
  f("unawareEnemyRange", _unawareEnemyRange);
  f("rearNoticeRange", _rearNoticeRange);
  f("ambushDamageScale", _ambushDamageScale);
}

void RogueMastery_Crouch::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-Crouch-Notice-Detail", RoundToInt(NoticeScaleAt(level) * 100)));
  lines.push_back(LocString("Mastery", "Rogue-Crouch-Speed-Detail", RoundToInt(SpeedScaleAt(level) * 100)));
  lines.push_back(LocString("Mastery", "Rogue-Crouch-Ambush-Detail", AmbushDamageScaleAt(level)));
  // RearLimit turns a rear range of zero or less into Infinity, and then there is no limit to tell
  // of.
  if (const float rear = RearNoticeRangeAt(level); rear < Infinity)
    lines.push_back(LocString("Mastery", "Rogue-Crouch-Rear-Detail", rear));
}

void RogueMastery_HidingSpot::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("noticeRange", _noticeRange);
  f("rustleVolume", _rustleVolume);
}

void RogueMastery_HidingSpot::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-HidingSpot-Range-Detail", NoticeRangeAt(level)));
}
