#include "game/economy/resources/resource_cycle.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "game/core/as_utc.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/logic/hash64.hpp"

namespace {
enum class Salt : uint8_t { Count = 1, Ranking = 2 };

uint64_t SeedOf(std::string_view poolKey, int64_t index, Salt salt) {
  const uint64_t pool = Hash64::WithByte(Hash64::Fnv1a(poolKey), 0);
  return Hash64::WithByte(Hash64::WithNumber(pool, index), uint8_t(salt));
}

uint64_t Score(uint64_t seed, const Guid& spot) { return Hash64::Mix(Hash64::WithGuid(seed, spot)); }

double Factor(const ResourceCycleSettings& settings, std::string_view poolKey, int64_t index) {
  const auto [least, most] = std::minmax(settings.MinFactor, settings.MaxFactor);
  return least + (most - least) * Hash64::Unit(Hash64::Mix(SeedOf(poolKey, index, Salt::Count)));
}

int64_t CheckedTicks(TimeSpan cycle) {
  if (cycle.Ticks() > 0) return cycle.Ticks();
  throw std::out_of_range(
      fmt::format("a resource cycle must be longer than zero: cycle is {} s", cycle.TotalSeconds()));
}
}  // namespace

double ResourceCycleSettings::ActiveShare() const {
  if (Rest.Ticks() <= 0) return 1;
  const auto cycle = double(std::max<int64_t>(Cycle.Ticks(), 0));
  return cycle / (cycle + double(Rest.Ticks()));
}

DateTime ResourceCycle::Epoch() { return DateTime(2000, 1, 1).WithKind(DateTimeKind::Utc); }

int64_t ResourceCycle::Index(DateTime utcNow, TimeSpan cycle) {
  const int64_t length = CheckedTicks(cycle), since = (AsUtc(utcNow) - Epoch()).Ticks();
  return since / length - (since % length < 0 ? 1 : 0);
}

DateTime ResourceCycle::Start(int64_t index, TimeSpan cycle) { return Epoch() + TimeSpan(index * CheckedTicks(cycle)); }

DateTime ResourceCycle::End(int64_t index, TimeSpan cycle) { return Start(index + 1, cycle); }

DateTime ResourceCycle::HarvestedUntil(DateTime harvestUtc, TimeSpan cycle) {
  return End(Index(harvestUtc, cycle), cycle);
}

int ResourceCycle::ActiveCount(int poolSize, const ResourceCycleSettings& settings, std::string_view poolKey,
                               int64_t index) {
  if (poolSize < 1) return 0;
  if (settings.ActiveShare() >= 1) return poolSize;
  const double count = std::round(settings.ActiveShare() * poolSize * Factor(settings, poolKey, index));
  return int(std::clamp(count, 1.0, double(poolSize)));
}

std::vector<Guid> ResourceCycle::ActiveSpots(Pool pool, const ResourceCycleSettings& settings, std::string_view poolKey,
                                             int64_t index) {
  const uint64_t seed = SeedOf(poolKey, index, Salt::Ranking);
  std::vector<std::pair<uint64_t, Guid>> ranking;
  for (const Guid& spot : pool) ranking.emplace_back(Score(seed, spot), spot);
  std::ranges::sort(ranking);
  ranking.erase(std::ranges::unique(ranking).begin(), ranking.end());
  ranking.resize(size_t(ActiveCount(int(ranking.size()), settings, poolKey, index)));

  std::vector<Guid> active;
  for (auto& [score, spot] : ranking) active.push_back(spot);
  return active;
}

bool ResourceCycle::IsActive(const Guid& spot, Pool pool, const ResourceCycleSettings& settings,
                             std::string_view poolKey, int64_t index) {
  if (settings.ActiveShare() >= 1) return true;
  if (Contains(pool, spot)) return Contains(ActiveSpots(pool, settings, poolKey, index), spot);
  const double drawn = Hash64::Unit(Score(SeedOf(poolKey, index, Salt::Ranking), spot));
  return drawn < settings.ActiveShare() * Factor(settings, poolKey, index);
}

bool ResourceCycle::IsAvailable(const Guid& spot, Pool pool, const ResourceCycleSettings& settings,
                                std::string_view poolKey, DateTime utcNow, DateTime harvestedUntil) {
  const int64_t index = Index(utcNow, settings.Cycle);
  return AsUtc(utcNow) >= AsUtc(harvestedUntil) && IsActive(spot, pool, settings, poolKey, index);
}
