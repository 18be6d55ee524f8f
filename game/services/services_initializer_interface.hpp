// How far saves and online services have come up.
#pragma once
#include "engine/core/task.hpp"

// The tasks below end in this order, each once, even if steps fail or time out on the way.
class IServicesInitializer : public Entity {
 public:
  virtual Task<> InitializeAsync() = 0;  // the first call runs the start-up; later ones end at once

  virtual Task<> WhenLocalSavesLoaded() const = 0;
  virtual Task<> WhenMandatoryInitialized() const = 0;  // the saves are settled, analytics and remote values are read
  virtual Task<> WhenInitialized() const = 0;
};
