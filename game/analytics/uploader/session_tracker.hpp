// How long the player stays: sessions, and the time that he really sees the game.
#pragma once
#include <cstdint>
#include <utility>

namespace BigQueryAnalytics {
struct Session {
  int64_t Id = 0;  // its start, in seconds since 1970
  int Number = 0;  // from 1, on this device
};

// All times are in milliseconds since 1970.
class SessionTracker {
 public:
  explicit SessionTracker(int64_t timeoutMs) : _timeoutMs(timeoutMs) {}

  const Session& Current() const { return _current; }

  void Start(int64_t atMs, int previousNumber) {
    _current = {atMs / 1000, previousNumber + 1};
    _foregroundSinceMs = atMs;
    _hidden = false;
  }

  // How long the game could be seen until now; 0 if it was hidden already.
  int64_t Hide(int64_t atMs) {
    if (_hidden) return 0;
    _hidden = true;
    _hiddenSinceMs = atMs;
    return atMs - _foregroundSinceMs;
  }

  // Whether it was hidden for so long that a new session begins.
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
