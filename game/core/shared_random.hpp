// A random stream for routines, which can't borrow one from a caller who may be gone before they end.
#pragma once
#include "engine/core/random.hpp"
#include "engine/core/shared.hpp"

class SharedRandom : public Shared, public RandomStream {
 public:
  explicit SharedRandom(RandomStream stream) : RandomStream(stream) {}
};
