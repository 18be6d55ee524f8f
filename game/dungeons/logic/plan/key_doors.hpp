// The locks on the gates of a stage's end block, each called a door here, and the keys spent on them. The first
// `required` doors need a key: one for each planned key. `found` keys have been taken so far.
#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>

enum class KeyDoorAnswer { Open, SpendKey, NeedKey };

class KeyDoors {
 public:
  static bool IsLocked(int order, int required) { return order >= 0 && order < required; }

  int Used() const { return _used; }
  int Held(int found) const { return found > _used ? found - _used : 0; }

  bool IsOpened(std::string_view doorId) const { return _opened.contains(doorId); }
  bool NeedsKey(std::string_view doorId, int order, int required) const;

  // If this returns SpendKey, a key is spent, and the door returns Open from then on.
  KeyDoorAnswer TryPass(std::string_view doorId, int order, int required, int found);
  bool MarkOpened(std::string_view doorId);  // false if it was marked already

  void Clear() { *this = {}; }

 private:
  std::set<std::string, std::less<>> _unlocked, _opened;
  int _used = 0;
};
