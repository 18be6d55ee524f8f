#include "game/masteries/spirit/spirit_mastery_data.hpp"

REGISTER_TYPE(SpiritMasteryData);

void SpiritMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("summonEnergyRegen", SummonEnergyRegen, Fill::Required);
  f("energyShieldAsHp", EnergyShieldAsHp, Fill::Required);
  f("ghostVitality", GhostVitality, Fill::Required);
  f("soulOverflow", SoulOverflow, Fill::Required);
  f("lifeChanneling", LifeChanneling, Fill::Required);
}
