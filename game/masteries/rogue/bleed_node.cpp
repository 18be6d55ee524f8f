/*
 * Computes the health that bleeding takes, at once for a wound and per second for a bar that isn't
 * empty, and loads and describes the node's numbers.
 */
#include "game/masteries/rogue/bleed_node.hpp"

REGISTER_TYPE(RogueMastery_Bleed);

// A wound with a positive share costs at least 1. With 500 health and a share of 0.1 it costs 50,
// or 17 for a boss at a scale of 1/3.
int RogueMastery_Bleed::WoundDamage(int maxHealth, float share, bool isBoss, float bossScale) {
  if (maxHealth < 1 || share <= 0) return 0;
  return std::max(RoundToInt(float(maxHealth) * share * (isBoss ? bossScale : 1)), 1);
}

// The fill is a share of the bar: 1000 health, 0.02 at full and a fill of 0.5 give 10 per second.
// The minimum applies after the boss scale.
float RogueMastery_Bleed::TickDamagePerSecond(int maxHealth, float fill, float shareAtFull, int minPerSecond,
                                              bool isBoss, float bossScale) {
  if (maxHealth < 1 || fill <= 0 || shareAtFull <= 0) return 0;
  return std::max(float(maxHealth) * shareAtFull * fill * (isBoss ? bossScale : 1), float(minPerSecond));
}

void RogueMastery_Bleed::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("woundShare", _woundShare);
  f("tickShare", _tickShare);
  f("fillPerHit", FillPerHit);
  f("decayDelay", DecayDelay);
  f("decayPerSecond", DecayPerSecond);
  f("minTickPerSecond", MinTickPerSecond);
  f("tickInterval", TickInterval);
  f("bossWoundScale", BossWoundScale);
}

void RogueMastery_Bleed::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-Bleed-Tick-Detail", TickShareText(TickShareAt(level))));
  lines.push_back(
      LocString("Mastery", "Rogue-Bleed-Wound-Detail", NumberText(WoundShareAt(level), "0%"), HitsToOpen()));
}
