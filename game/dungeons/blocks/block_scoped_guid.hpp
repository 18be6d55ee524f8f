// A block may stand in a dungeon several times; each copy's objects must remember their own state.
#pragma once
#include "engine/core/guid.hpp"

class IBlockScopedGuid {
 public:
  virtual ~IBlockScopedGuid() = default;
  virtual Guid SceneGuid() const = 0;
  virtual void UseScopedGuid(Guid guid) = 0;  // before the object wakes
};
