// The fields of objectives in files.
#include "engine/data/fields.hpp"
#include "game/dungeons/logic/plan/objective_spec.hpp"

// Evaluate counts both bounds as allowed: with 2 and 5, facts from 2 to 5 pass.
void FactRequirement::Describe(Fields& f) {
  f("fact", Fact);
  f("min", Min);
  f("max", Max);
}

// With factor 0.5 and a fact of 9, Evaluate lowers a target of 6 to 4.
void ClampRule::Describe(Fields& f) {
  f("fact", Fact);
  f("factor", Factor);
}

// With offset 2, a target of 5 needs a fact of at least 7.
void TargetRequirement::Describe(Fields& f) {
  f("fact", Fact);
  f("offset", Offset);
}

// With base 60, 5 seconds per count and a count of 12, TargetFor starts from 120 seconds.
void CountTimeRule::Describe(Fields& f) {
  f("countFact", CountFact);
  f("baseSeconds", BaseSeconds);
  f("secondsPerCount", SecondsPerCount);
}

void ObjectiveSpec::Describe(Fields& f) {
  f("id", Id);
  f("slot", Slot);
  f("kind", Kind);
  f("group", Group);
  f("weight", Weight);
  f("minFloor", MinFloor);
  f("target", Target);
  f("second", Second);
  f("targetFact", TargetFact);
  f("maxTarget", MaxTarget);
  f("factor", Factor);
  f("roundTo", RoundTo);
  f("minValue", MinValue);
  f("maxValue", MaxValue);
  f("minTarget", MinTarget);
  f("clamp", Clamp);
  f("requires", Requires);
  f("requiresAboveTarget", RequiresAboveTarget);
  f("timeFromCount", TimeFromCount);
  f("elements", Elements);
  f("canFail", CanFail);
  f("winsAt", WinsAt);
}
