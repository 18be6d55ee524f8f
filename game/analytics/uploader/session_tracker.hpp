// Tracks the player's sessions, and how long the game is visible.
#pragma once
#include <cstdint>
#include <utility>

namespace BigQueryAnalytics {
struct Session {
  int64_t Id = 0;  // its start, in seconds since 1970
  int Number = 0;  // counts the sessions on this device, from 1 on
};

// `atMs` is in milliseconds since 1970.
class SessionTracker {
 public:
  explicit SessionTracker(int64_t timeoutMs) : _timeoutMs(timeoutMs) {}

  const Session& Current() const { return _current; }

  void Start(int64_t atMs, int previousNumber) {
    _current = {atMs / 1000, previousNumber + 1};
    _foregroundSinceMs = atMs;
    _hidden = false;
  }

  // Call it when the game is hidden. Returns how long the game was visible, or 0 if it was hidden already.
  int64_t Hide(int64_t atMs) {
    if (_hidden) return 0;
    _hidden = true;
    _hiddenSinceMs = atMs;
    return atMs - _foregroundSinceMs;
  }

  // Call it when the game is visible again. Returns whether it was hidden so long that a new session begins.
  bool Show(int64_t atMs) {
    if (_hidden) _foregroundSinceMs = atMs;
    return std::exchange(_hidden, false) && atMs - _hiddenSinceMs >= _timeoutMs;
  }

 private:
  int64_t _timeoutMs, _foregroundSinceMs = 0, _hiddenSinceMs = 0;
  bool _hidden = false;
  Session _current;
};
}  // namespace BigQueryAnalytics
