#include "game/core/ranged_float.hpp"

float RangedFloat::GetRandom(RandomStream* rnd, FunctionRef<float(float)> remap) const {
  float t = rnd ? float(rnd->Real()) : Random::Value();
  return Lerp(remap ? remap(t) : t);
}
