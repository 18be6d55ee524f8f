#include "game/enemies/framework/spawning/spawned_initializer.hpp"

#include "engine/data/fields.hpp"

void SpawnOverride::Describe(Fields& f) {
  f("name", Name, Fill::Required);
  f("string", String), f("float", Float), f("int", Int), f("bool", Bool), f("object", Object);
}
