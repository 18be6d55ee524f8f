// The relics, shrines and inscriptions that the hero found in the current attempt at a stage, by spot id: each counts
// once. An attempt is known by the time it started.
#pragma once
#include <limits>
#include <set>
#include <string>
#include <string_view>

class AttemptFinds {
 public:
  // Forgets the finds of any other attempt.
  void Begin(double attemptStart) {
    if (IsAttempt(attemptStart)) return;
    Clear();
    _attempt = attemptStart;
  }
  void End() { *this = {}; }
  void Clear() {
    _relics.clear();
    _lit.clear();
    _read.clear();
  }
  bool IsAttempt(double attemptStart) const { return _attempt == attemptStart; }

  // These return whether the find is new.
  bool TakeRelic(std::string_view id) { return _relics.emplace(id).second; }
  bool Light(std::string_view id) { return _lit.emplace(id).second; }
  bool Read(std::string_view id) { return _read.emplace(id).second; }

  bool HasRelic(std::string_view id) const { return _relics.contains(id); }
  bool IsLit(std::string_view id) const { return _lit.contains(id); }
  bool IsRead(std::string_view id) const { return _read.contains(id); }

  int Relics() const { return int(_relics.size()); }
  int ShrinesLit() const { return int(_lit.size()); }
  int InscriptionsRead() const { return int(_read.size()); }

 private:
  std::set<std::string, std::less<>> _relics, _lit, _read;
  double _attempt = std::numeric_limits<double>::quiet_NaN();  // equals no time
};
