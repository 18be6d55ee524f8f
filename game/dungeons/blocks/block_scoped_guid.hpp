// Implemented by objects that remember their state. A dungeon may contain a block several times, and the objects of
// each copy need a Guid of their own.
#pragma once
#include "engine/core/guid.hpp"

class IBlockScopedGuid {
 public:
  virtual ~IBlockScopedGuid() = default;
  virtual Guid SceneGuid() const = 0;
  virtual void UseScopedGuid(Guid guid) = 0;  // called before the object wakes
};
