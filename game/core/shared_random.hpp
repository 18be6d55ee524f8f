// A random stream with shared ownership, for routines that may outlive their caller.
#pragma once
#include "engine/core/random.hpp"
#include "engine/core/shared.hpp"

class SharedRandom : public Shared, public RandomStream {
 public:
  explicit SharedRandom(RandomStream stream) : RandomStream(stream) {}
};
