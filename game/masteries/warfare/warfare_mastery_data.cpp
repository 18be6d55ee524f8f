#include "game/masteries/warfare/warfare_mastery_data.hpp"

#include "game/combat/weapons/weapon_data.hpp"

REGISTER_TYPE(WarfareMasteryData);

bool WarfareMasteryData::IsOneHandedMelee(const WeaponData* weapon) {
  return weapon && !weapon->IsThoHandedOnly() && (weapon->IsSword() || weapon->IsAxe() || weapon->IsMace());
}

float WarfareMasteryData::ParryWindow(bool isDual) const {
  if (!Parry->IsActive()) return 0;
  if (!FightersEye->IsActive()) return Parry->Window();
  return FightersEye->ParryWindow() + (isDual ? FightersEye->DualWieldBonus() : 0);
}

void WarfareMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("parry", Parry, Fill::Required);
  f("fightersEye", FightersEye, Fill::Required);
  f("closeQuarters", CloseQuarters, Fill::Required);
  f("twinRhythm", TwinRhythm, Fill::Required);
  f("dualStance", DualStance);
  f("bladeDance", BladeDance);
  f("chargedSwing", ChargedSwing);
  f("deadlyRiposte", DeadlyRiposte);
  f("leapStrike", LeapStrike);
}
