/*
 * Binds the Warfare tree to its nodes and answers questions that depend on several of them. The
 * functions here follow the node pointers without a null test, so Describe marks each of the
 * single nodes as Required.
 */
#include "game/masteries/warfare/warfare_mastery_data.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(WarfareMasteryData);

WarfareMasteryData::Learned WarfareMasteryData::Learned::Now() {
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  // Without mastery data, nothing counts as learned.
  if (!warfare) return {};
  return {.DualStance = warfare->DualStance->IsActive(),
          .BladeDance = warfare->BladeDance->IsActive(),
          .ChargedSwing = warfare->ChargedSwing->IsActive()};
}

bool WarfareMasteryData::IsOneHandedMelee(const WeaponData* weapon) {
  // Spears and shields don't count here, though they have families for pairs.
  return weapon && !weapon->IsThoHandedOnly() && (weapon->IsSword() || weapon->IsAxe() || weapon->IsMace());
}

float WarfareMasteryData::ParryWindow(bool isDual) const {
  // Parry is the gate: FightersEye alone gives 0. With both active, the window of FightersEye
  // replaces that of Parry, and only the bonus for two weapons is added.
  if (!Parry->IsActive()) return 0;
  if (!FightersEye->IsActive()) return Parry->Window();
  return FightersEye->ParryWindow() + (isDual ? FightersEye->DualWieldBonus() : 0);
}

void WarfareMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("dualStance", DualStance, Fill::Required);
  f("scissorStrike", ScissorStrike, Fill::Required);
  f("bladeDance", BladeDance, Fill::Required);
  f("leapStrike", LeapStrike, Fill::Required);
  f("parry", Parry, Fill::Required);
  f("deadlyRiposte", DeadlyRiposte, Fill::Required);
  f("fightersEye", FightersEye, Fill::Required);
  f("closeQuarters", CloseQuarters, Fill::Required);
  f("chargedSwing", ChargedSwing, Fill::Required);
  f("twinRhythm", TwinRhythm, Fill::Required);
  f("warWind", WarWind, Fill::Required);
}
