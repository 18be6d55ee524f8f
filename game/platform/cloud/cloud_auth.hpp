// Signing in to the store's game services. The game never requires it.
#pragma once
#include <string>

#include "engine/core/event.hpp"

// The tasks return whether the player is signed in. None of them fails.
class ICloudAuth : public Entity {
 public:
  virtual std::string UserName() const = 0;
  virtual std::string AccountId() const = 0;  // tells the saves of different players apart; empty if it isn't known yet
  virtual bool IsSignedIn() const = 0;
  Event<ICloudAuth&> IsSignedInChanged;  // raised after every attempt and every late answer, even without a change

  virtual Task<bool> RequestAutoLoginResult() = 0;  // not interactive
  virtual Task<bool> ManualLogIn() = 0;
  virtual Task<bool> LogInOrGetResult() = 0;    // starts an attempt only if there was none yet
  virtual Task<bool> WaitForLoginResult() = 0;  // never starts one
};
