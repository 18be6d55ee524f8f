/*
 * Ties the water's surfaces and the object lists for each height to their data fields.
 */
#include "game/dungeons/water/hewn_cave_tide_water.hpp"

REGISTER_TYPE(HewnCaveTideWater);

void HewnCaveTideWater::Describe(Fields& f) {
  f("surfaces", _surfaces);
  f("levels3", _levels3);
  f("levels4", _levels4);
}
