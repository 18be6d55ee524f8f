// Loads the saves, starts the online services, and lets other code wait for them.
#pragma once
#include "engine/core/task.hpp"

// The tasks of the three functions When… end in this order, even if steps of the start-up fail or time out.
class IServicesInitializer : public Entity {
 public:
  virtual Task<> InitializeAsync() = 0;  // the first call runs the start-up; later ones end at once

  virtual Task<> WhenLocalSavesLoaded() const = 0;
  // The saves of the shared slot and the selected hero were compared with the cloud's; analytics and remote values are
  // ready.
  virtual Task<> WhenMandatoryInitialized() const = 0;
  virtual Task<> WhenInitialized() const = 0;
};
