/*
 * Draws which winches have a rope and which sentinels hunt, then tracks the winding. Progress is 0
 * for a winch without a rope, so the loops over all winches count only the real ones.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_sentinel_hall.hpp"

#include <algorithm>
#include <numeric>
#include <vector>

#include "game/dungeons/logic/dungeon_rolls.hpp"

bool EchoesSentinelHall::Reaches(Vec3 sentinel, Vec3 hero) {
  return std::abs(hero.Y - sentinel.Y) <= StrikeHeight && Length(Flat(hero - sentinel)) <= StrikeReach;
}

EchoesSentinelHall EchoesSentinelHall::Roll(const Guid& blockGuid, std::string_view key, int floor) {
  auto stream = DungeonRolls::Stream(blockGuid, key, "sentinels");
  auto draw = [&](int of, int count) {
    std::vector<int> drawn(size_t(of), 0);
    std::iota(drawn.begin(), drawn.end(), 0);
    stream.Shuffle(drawn);
    drawn.resize(size_t(count));
    return drawn;
  };
  // Both draws share one stream, so swapping them would change the hall that a block gets.
  const auto real = draw(Winches, Real);
  const auto live = draw(Sentinels, LiveFor(floor));
  return {real, live, floor};
}

EchoesSentinelHall::EchoesSentinelHall(std::span<const int> real, std::span<const int> live, int floor)
    : _floor(floor) {
  for (int winch : real)
    if (InWinches(winch)) _real[size_t(winch)] = true;
  for (int sentinel : live)
    if (sentinel >= 0 && sentinel < Sentinels) _live[size_t(sentinel)] = true;
}

int EchoesSentinelHall::Needed() const { return int(std::ranges::count(_real, true)); }

int EchoesSentinelHall::Wound() const {
  int locked = 0;
  for (int i = 0; i < Winches; ++i) locked += IsLocked(i);
  return locked;
}

float EchoesSentinelHall::GateLift() const {
  // Also keeps the division below from dividing by zero when no winch is real.
  if (IsSolved()) return 1;
  float all = 0;
  for (int i = 0; i < Winches; ++i) all += Progress(i);
  return all / float(Needed());
}

// With three real winches, the locks give waves 0 and 1, and the third solves the hall instead.
// Before the first lock, 0 - 1 gives -1.
int EchoesSentinelHall::Wave() const { return _floor >= WavesFrom && !IsSolved() ? Wound() - 1 : -1; }

bool EchoesSentinelHall::Wind(int winch, float seconds) {
  if (!IsReal(winch)) return false;
  float& wound = _wound[size_t(winch)];
  wound = std::min(wound + std::max(seconds, 0.f), WindSeconds);
  // Stays true for further winding of a locked winch, so true doesn't mean that it has just
  // locked.
  return IsLocked(winch);
}

void EchoesSentinelHall::Solve() { _wound.fill(WindSeconds); }
