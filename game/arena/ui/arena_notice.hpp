// The notices that the arena's banners show, and their order.
#pragma once
#include <deque>
#include <optional>

class Arena;
class ArenaRecord;

struct ArenaNotice {
  enum class Type { Record, Cleared, Wave, Trial };

  Type Kind = Type::Record;
  int Number = 0, Total = 0;  // the wave's number, and how many enemies it has
  bool IsTrial = false;

  // Only for a cleared wave.
  bool NextIsTrial = false;
  int Score = 0, RecordBefore = 0;
  bool WillSend = false;  // the best score is going to the leaderboard

  static ArenaNotice Start(const Arena& arena);
  static ArenaNotice Cleared(const Arena& arena, const ArenaRecord& record);
  static ArenaNotice Record() { return {}; }
};

// First in, first out, except that a broken record comes before all notices about waves.
class ArenaNoticeQueue {
 public:
  void Add(const ArenaNotice& notice);
  std::optional<ArenaNotice> TryTake();
  void Clear() { _notices.clear(); }
  int Count() const { return int(_notices.size()); }

 private:
  std::deque<ArenaNotice> _notices;
};
