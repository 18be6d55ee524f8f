/*
 * Binds the mantis's attackers and ignores steering while its "damaged" animation is on.
 */
#include "game/enemies/monsters/crawlers/mantis_ai.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(MantisAi);

void MantisAi::Describe(Fields& f) {
  RushingMonster::Describe(f);
  f("attackers", _attackers, Fill::Child);
}

void MantisAi::Steer(Vec3 direction) {
  if (_animator->IsNot("damaged")) RushingMonster::Steer(direction);
}
