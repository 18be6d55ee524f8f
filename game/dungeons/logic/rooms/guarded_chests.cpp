/*
 * Rolls what a chest spot holds from the block, the spot and a label for each kind of roll, so a
 * roll needs no stored state. ChestGuardLock then counts the guards down: each expected guard is
 * reported once as spawned, and later as dead if it was alive.
 */
#include "game/dungeons/logic/rooms/guarded_chests.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace {
double Clamp01(double value) { return value > 0 ? std::min(value, 1.0) : 0; }  // NaN counts as 0
}  // namespace

GuardedChestTier GuardedChests::Tier(const Guid& blockGuid, std::string_view spotGuid, GuardedChestOdds odds) {
  if (auto forced = DebugForce.load()) return *forced;
  return TierOf(DungeonRolls::Unit(blockGuid, spotGuid, "chest-tier"), odds);
}

// Silver takes the lowest part of the range and wooden the part above it: with silver 0.1 and
// wooden 0.3, a unit of 0.05 is silver, 0.25 wooden and 0.5 none. If the odds add up to more than
// 1, wooden loses the excess.
GuardedChestTier GuardedChests::TierOf(double unit, GuardedChestOdds odds) {
  double silver = Clamp01(odds.Silver), wooden = Clamp01(odds.Wooden);
  if (unit < silver) return GuardedChestTier::Silver;
  return unit < silver + wooden ? GuardedChestTier::Wooden : GuardedChestTier::None;
}

int GuardedChests::GuardCount(const Guid& blockGuid, std::string_view spotGuid, int min, int max) {
  double unit = DungeonRolls::Unit(blockGuid, spotGuid, "chest-guards");
  // Both ends count, so 2 to 4 gives three choices. A `max` below `min` is treated as `min`.
  return min + DungeonRolls::Index(unit, std::max(max, min) - min + 1);
}

std::string GuardedChests::GuardKey(std::string_view spotGuid, int index) {
  return fmt::format("{}/guard/{}", spotGuid, index);
}

SplitMix64 GuardedChests::GuardStream(const Guid& blockGuid, std::string_view spotGuid, int index) {
  return DungeonRolls::Stream(blockGuid, GuardKey(spotGuid, index), "chest-guard");
}

ChestGuardLock::ChestGuardLock(int expectedGuards)
    : _pending(std::max(expectedGuards, 0)), _unlocked(expectedGuards < 1) {}

void ChestGuardLock::GuardSpawned(bool alive) {
  if (_pending == 0) return;
  _pending--;
  if (alive) _alive++;
  TryUnlock();
}

void ChestGuardLock::GuardDied() {
  if (_alive == 0) return;
  _alive--;
  TryUnlock();
}

void ChestGuardLock::TryUnlock() {
  if (_unlocked || _pending > 0 || _alive > 0) return;
  // Set before the callback, so that a call back into the lock can't fire it twice.
  _unlocked = true;
  if (Unlocked) Unlocked();
}

void ChestGuardLock::ForceUnlock() {
  // With nothing pending, guards that spawn later are ignored.
  _pending = _alive = 0;
  TryUnlock();
}
