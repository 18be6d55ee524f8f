// The store's game services: sign-in, achievements, scores, event statistics.
//
// Each class in this folder whose name ends with "Client" is an interface, and also the stand-in for devices without
// the service. A client of a real service overrides what the service offers. All tasks end on the main thread.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/task.hpp"
#include "engine/core/wait.hpp"
#include "engine/platform/plain_json.hpp"

enum class SignInStatus : uint8_t { Success, InternalError, Canceled };

class SignInClient : public Entity {
 public:
  // Shows nothing unless it is interactive. It may take for ever: callers that can't wait must set a limit.
  virtual Task<SignInStatus> SignIn(bool interactive) {
    co_await Wait::NextFrame(this);
    _isSignedIn = _isSignedIn || interactive;
    co_return _isSignedIn ? SignInStatus::Success : SignInStatus::Canceled;
  }
  virtual bool IsSignedIn() const { return _isSignedIn; }
  virtual std::string UserName() const { return "Player"; }
  virtual std::string AccountId() const { return UserName(); }  // stays when the name changes; empty if not yet known

 protected:
  bool _isSignedIn = false;
};

class AchievementsClient : public Entity {
 public:  // the tasks return whether the store accepted the change
  virtual Task<bool> Unlock(std::string) { co_return true; }
  virtual Task<bool> Increment(std::string, int /*steps*/) { co_return true; }
  virtual Task<bool> SetStepsAtLeast(std::string, int /*steps*/) { co_return true; }
  virtual void ShowAll() {}
};

class ScoresClient : public Entity {
 public:
  virtual Task<bool> Report(std::string /*board*/, int64_t) { co_return true; }
  virtual Task<std::optional<int64_t>> LoadOwn(std::string /*board*/) { co_return std::nullopt; }
  virtual void Show(std::string_view /*board; empty: all of them*/) {}
};

class EventStatisticsClient : public Entity {
 public:
  virtual bool CanRecord() const { return false; }
  virtual void Record(std::string_view, const NamedValues&) {}
  virtual void RequestUpload() {}  // of the recorded events
};
