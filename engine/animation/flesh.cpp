#include "engine/animation/flesh.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Flesh);

void Flesh::Describe(Fields& f) {
  f("center", Center);
  f("size", Size);
}
