// What a stage's plan scatters over its rooms, and how much of it the hero has found. It lasts as long as the run.
#pragma once
#include <algorithm>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/run/per_run_store.hpp"

class DungeonBlock;
class Transform;

namespace DungeonScatteredPickups {
// Lays the template there on the ground, in front of the anchor. Not if the spot was emptied meanwhile.
void Spawn(Transform& anchor, std::string_view address, KeySpot spot, Callback<bool(KeySpot)> isTaken);
}  // namespace DungeonScatteredPickups

// Spots is the part of the plan that is meant. What the end trial wants isn't there once the hero has passed that.
template <std::vector<KeySpot> StagePlan::*Spots> class ScatteredPickups {
 public:
  static inline Event<> Changed;  // also when another run begins or ends

  static std::span<const KeySpot> Planned() {
    const auto plan = CurrentStage::Plan();
    return plan && !DungeonEndTrial::IsDone() ? std::span<const KeySpot>((*plan).*Spots) : std::span<const KeySpot>();
  }
  static int Required() { return int(Planned().size()); }
  static int Found() { return int(_taken->size()); }
  static bool IsTaken(const KeySpot& spot) { return _taken->contains(spot.Id()); }

  static bool Take(const KeySpot& spot) {  // once
    if (!CurrentStage::Plan() || !_taken->insert(spot.Id()).second) return false;
    Changed.RaiseGuarded();
    return true;
  }

 protected:
  static void SpawnAt(Transform& anchor, const Guid& block, std::string_view spotKey, std::string_view address) {
    for (const KeySpot& spot : Planned())
      if (spot.BlockGuid == block && spot.SpotKey == spotKey && !IsTaken(spot))
        DungeonScatteredPickups::Spawn(anchor, address, spot, [](KeySpot spot) { return IsTaken(spot); });
  }

 private:
  static inline PerRunStore<std::set<std::string>> _taken;
};
