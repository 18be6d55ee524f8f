/*
 * Takes snapshots of the arena's state as notices and queues them, with records ahead of the rest.
 */
#include "game/arena/ui/arena_notice.hpp"

#include "game/arena/arena.hpp"
#include "game/arena/arena_record.hpp"

ArenaNotice ArenaNotice::Start(const Arena& arena) {
  return {.Kind = arena.IsTrialWave() ? Type::Trial : Type::Wave,
          .Number = arena.WaveNumber(),
          .Total = arena.WaveTotal(),
          .IsTrial = arena.IsTrialWave()};
}

ArenaNotice ArenaNotice::Cleared(const Arena& arena, const ArenaRecord& record) {
  ArenaNotice notice = Start(arena);
  notice.Kind = Type::Cleared;
  notice.NextIsTrial = arena.NextWaveIsTrial();
  notice.Score = arena.Score();
  notice.RecordBefore = record.RecordBefore();
  // With 30 on the board, a best of 40 and a score of 35, this is true, since the 40 is still to
  // be sent.
  notice.WillSend = record.HasBoard() && record.BoardScore() < record.Shown(arena.Score());
  return notice;
}

void ArenaNoticeQueue::Add(const ArenaNotice& notice) {
  auto isRecord = [](const ArenaNotice& one) { return one.Kind == ArenaNotice::Type::Record; };
  // A record goes behind earlier records but ahead of everything else: Record A, Wave 3 becomes
  // Record A, Record B, Wave 3. Other notices join the end.
  _notices.insert(isRecord(notice) ? std::ranges::find_if_not(_notices, isRecord) : _notices.end(), notice);
}

std::optional<ArenaNotice> ArenaNoticeQueue::TryTake() {
  if (_notices.empty()) return std::nullopt;
  const ArenaNotice first = _notices.front();
  _notices.pop_front();
  return first;
}
