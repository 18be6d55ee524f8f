// Chests in dungeon rooms that stay locked while their guards live. A spot rolls whether it has a chest, and how many
// guards.
#pragma once
#include <atomic>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game/dungeons/logic/dungeon_rolls.hpp"

enum class GuardedChestTier { None, Wooden, Silver };

// The chances of each tier at a spot.
struct GuardedChestOdds {
  double Wooden = 0, Silver = 0;
};

namespace GuardedChests {
// Overrides every roll of a tier, for debugging. Atomic, since plans are made on workers.
inline std::atomic<std::optional<GuardedChestTier>> DebugForce;

GuardedChestTier Tier(const Guid& blockGuid, std::string_view spotGuid, GuardedChestOdds odds);
GuardedChestTier TierOf(double unit, GuardedChestOdds odds);
int GuardCount(const Guid& blockGuid, std::string_view spotGuid, int min, int max);

// A guard's name within its block, and the stream that decides what it is.
std::string GuardKey(std::string_view spotGuid, int index);
SplitMix64 GuardStream(const Guid& blockGuid, std::string_view spotGuid, int index);
}  // namespace GuardedChests

// Opens once, when all expected guards have been spawned and none is alive.
class ChestGuardLock {
 public:
  explicit ChestGuardLock(int expectedGuards);

  std::function<void()> Unlocked;  // entities assign a Callback; never called if the lock was open from the start

  int Alive() const { return _alive; }
  bool IsLocked() const { return !_unlocked; }

  void GuardSpawned(bool alive);  // `alive`: false when the spawn failed or the guard died at once
  void GuardDied();
  void TryUnlock();
  void ForceUnlock();

 private:
  int _pending, _alive = 0;
  bool _unlocked;
};
