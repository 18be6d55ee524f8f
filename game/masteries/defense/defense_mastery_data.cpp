#include "game/masteries/defense/defense_mastery_data.hpp"

REGISTER_TYPE(DefenseMasteryData);

void DefenseMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("autoBlock", AutoBlock, Fill::Required);
  f("armourEfficiency", ArmourEfficiency, Fill::Required);
  f("maceGroundSlam", MaceGroundSlam);
  f("shieldBash", ShieldBash);
}
