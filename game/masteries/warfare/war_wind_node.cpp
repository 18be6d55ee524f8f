/*
 * Works out how far each turn of the spin shoves an enemy and which speed a family of weapons
 * gets, and loads and describes the node's numbers.
 */
#include "game/masteries/warfare/war_wind_node.hpp"

REGISTER_TYPE(WarfareMastery_WarWind);

// The shares are weights and need not add up to 1. With shares 1 and 3 and a distance of 2.5, turn
// 0 gives 1 * 2.5 / 4 = 0.625 and turn 1 the full 2.5.
float WarfareMastery_WarWind::ThrownBy(int turn) const {
  // ShoveOnTurn(0) asks for turn -1.
  if (turn < 0) return 0;
  float done = 0, all = 0;
  for (int i = 0; i < int(Turns.size()); ++i) {
    // A negative share would make the total shrink from one turn to the next.
    const float share = std::max(GetItemClampedOrDefault(ShoveShares, i), 0.f);
    all += share;
    if (i <= turn) done += share;
  }
  if (all > 0) return done * ShoveDistance / all;
  return turn >= int(Turns.size()) - 1 ? ShoveDistance : 0;  // without shares, only the last turn shoves
}

float WarfareMastery_WarWind::SpeedOf(DualStanceFamily family) const {
  if (family == DualStanceFamily::Shields) return ShieldsSpeed;
  // Spears and None take the speed of Blades.
  return family == DualStanceFamily::Blunt ? BluntSpeed : BladesSpeed;
}

void WarfareMastery_WarWind::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(LocString("Mastery", "Warfare-WarWind-Damage-Detail", RoundToInt(DamageScaleAt(level) * 100)));
}

void WarfareMastery_WarWind::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("damageScale", _damageScale);
  f("state", State);
  f("turns", Turns);
  f("exitTime", ExitTime);
  f("rootMotionScale", RootMotionScale);
  f("bladesSpeed", BladesSpeed);
  f("bluntSpeed", BluntSpeed);
  f("shieldsSpeed", ShieldsSpeed);
  f("radius", Radius);
  f("tags", Tags);
  f("shoveDistance", ShoveDistance);
  f("shoveShares", ShoveShares);
  f("shoveDuration", ShoveDuration);
  f("cameraShake", CameraShake);
}
