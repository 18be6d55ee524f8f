// What the arena's banners announce, and the order in which they do.
#pragma once
#include <deque>
#include <optional>

class Arena;
class ArenaRecord;

struct ArenaNotice {
  enum class Type { Record, Cleared, Wave, Trial };

  Type Kind = Type::Record;
  int Number = 0, Total = 0;  // of the wave, and its enemies
  bool IsTrial = false;

  // Only of a cleared wave.
  bool NextIsTrial = false;
  int Score = 0, RecordBefore = 0;
  bool WillSend = false;  // the score is going to the leaderboard

  static ArenaNotice Start(const Arena& arena);
  static ArenaNotice Cleared(const Arena& arena, const ArenaRecord& record);
  static ArenaNotice Record() { return {}; }
};

// In the order of their coming, but a broken record goes before all waves.
class ArenaNoticeQueue {
 public:
  void Add(const ArenaNotice& notice);
  std::optional<ArenaNotice> TryTake();
  void Clear() { _notices.clear(); }
  int Count() const { return int(_notices.size()); }

 private:
  std::deque<ArenaNotice> _notices;
};
