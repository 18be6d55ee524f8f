// When resources grow back, and which spots of a kind are stocked in a cycle. All follows from the time, the pool's key
// and the spots' GUIDs, so all devices agree and nothing but the harvest has to be saved.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"

struct ResourceCycleSettings {
  TimeSpan Cycle;
  TimeSpan Rest;                        // the longer it is compared with the cycle, the fewer spots are stocked
  double MinFactor = 0, MaxFactor = 0;  // for the number of stocked spots; each cycle rolls a factor between them

  double ActiveShare() const;
};

// Functions that take a cycle throw std::out_of_range unless it is longer than zero.
namespace ResourceCycle {
using Pool = std::span<const Guid>;  // duplicates count once

DateTime Epoch();  // where cycle 0 begins
int64_t Index(DateTime utcNow, TimeSpan cycle);
DateTime Start(int64_t index, TimeSpan cycle);
DateTime End(int64_t index, TimeSpan cycle);
DateTime HarvestedUntil(DateTime harvestUtc, TimeSpan cycle);  // the end of the harvest's cycle

int ActiveCount(int poolSize, const ResourceCycleSettings& settings, std::string_view poolKey, int64_t index);
std::vector<Guid> ActiveSpots(Pool pool, const ResourceCycleSettings& settings, std::string_view poolKey,
                              int64_t index);
// A spot that isn't in the pool decides alone, with the same odds.
bool IsActive(const Guid& spot, Pool pool, const ResourceCycleSettings& settings, std::string_view poolKey,
              int64_t index);
bool IsAvailable(const Guid& spot, Pool pool, const ResourceCycleSettings& settings, std::string_view poolKey,
                 DateTime utcNow, DateTime harvestedUntil);
}  // namespace ResourceCycle
