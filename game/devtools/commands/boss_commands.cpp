// Commands that print and set the health of the nearest boss.
#include "game/combat/health/health.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"

namespace {
// Part is the name of the object that carries the health. BossParts prints it, and SetBossHealth
// accepts it or a piece of it.
struct Pool {
  std::string Part;
  Ref<Health> Points;
};

// Returns the health pools of the nearest boss, his main pool first. Only includes pools whose names contain `part`.
std::vector<Pool> PoolsOfNearestBoss(std::string_view part = {}) {
  const auto enemies = Finding::All<AI>("");
  // Takes the first enemy with overlay data, so it is the nearest only as far as Finding::All
  // lists them by distance.
  const auto boss =
      std::ranges::find_if(enemies, [](auto one) { return bool(one->template Find<IBossOverlayData>()); });
  if (boss == enemies.end()) throw std::invalid_argument("no boss is here");
  const IBossOverlayData& data = *(*boss)->Find<IBossOverlayData>();
  std::vector<Pool> pools;
  if (const auto main = data.Health()) pools.push_back({main->Object().Name, main});
  for (const auto& one : data.AdditionalHealths()) pools.push_back({one->Object().Name, one});
  // Filtering keeps the order, so the main pool stays first if its name matches. An empty result
  // throws below, which lets callers use front() without a test.
  std::erase_if(pools, [&](const Pool& pool) { return !pool.Part.contains(part); });
  if (pools.empty()) throw std::invalid_argument(fmt::format("he has no part '{}'", part));
  return pools;
}

std::vector<std::string> BossParts() {
  std::vector<std::string> lines;
  for (const auto& [part, points] : PoolsOfNearestBoss())
    lines.push_back(fmt::format("{} {} of {}", part, points->Value(), points->MaxValue()));
  return lines;
}

// Changes only the first pool that matches. A share of 0.25 leaves 200 of 800 points, while zero
// or less goes through Kill instead of SetValue. The answer is read after the change.
std::string SetBossHealth(float share, std::string part) {
  const Pool pool = PoolsOfNearestBoss(part).front();
  if (share > 0)
    pool.Points->SetValue(RoundToInt(share * float(pool.Points->MaxValue())));
  else
    pool.Points->Kill();
  return fmt::format("{} {} of {}", pool.Part, pool.Points->Value(), pool.Points->MaxValue());
}
}  // namespace

DEBUG_COMMAND(&BossParts, {.Prefix = "boss", .Name = "parts", .Description = "Print the pools of the nearest boss"});
DEBUG_COMMAND(&SetBossHealth,
              {.Prefix = "boss",
               .Name = "health",
               .Description = "Leave the nearest boss a <share> of his points, or of those of a <part>; 0 kills",
               .Options = {{"share"}, {"part", ""}}});
