/*
 * Ties the nodes of the Hunting tree to named fields, after those of the base class. The list of
 * roots is the one field without Fill::Required; the single nodes have it.
 */
#include "game/masteries/hunting/hunting_mastery_data.hpp"

REGISTER_TYPE(HuntingMasteryData);

void HuntingMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("bowDoubleShot", BowDoubleShot, Fill::Required);
  f("bowTripleShot", BowTripleShot, Fill::Required);
  f("bowQuadroShot", BowQuadroShot, Fill::Required);
  f("spearDoubleShot", SpearDoubleShot, Fill::Required);
  f("spearTripleShot", SpearTripleShot, Fill::Required);
  f("shieldPierceBow", ShieldPierceBow, Fill::Required);
  f("shieldPierceSpear", ShieldPierceSpear, Fill::Required);
  f("barrage", Barrage, Fill::Required);
  f("spearThrow", SpearThrow, Fill::Required);
  f("spearThrowCapacity", SpearThrowCapacity, Fill::Required);
}
