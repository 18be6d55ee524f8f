// The things that a stage's plan scatters over its rooms, and which of them the hero has found in this run.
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
// Puts a template on the ground in front of the anchor, unless the spot is emptied before the template is loaded.
void Spawn(Transform& anchor, std::string_view address, KeySpot spot, Callback<bool(KeySpot)> isTaken);
}  // namespace DungeonScatteredPickups

// `Spots` selects a list of the plan, for example its keys. The hero needs these only for the stage's end trial, so the
// list counts as empty if he had passed the trial before he entered the stage.
template <std::vector<KeySpot> StagePlan::*Spots> class ScatteredPickups {
 public:
  static inline Event<> Changed;  // raised when a run begins or ends, too

  static std::span<const KeySpot> Planned() {
    const auto plan = CurrentStage::Plan();
    return plan && !DungeonEndTrial::IsDone() ? std::span<const KeySpot>((*plan).*Spots) : std::span<const KeySpot>();
  }
  static int Required() { return int(Planned().size()); }
  static int Found() { return int(_taken->size()); }
  static bool IsTaken(const KeySpot& spot) { return _taken->contains(spot.Id()); }

  static bool Take(const KeySpot& spot) {  // returns false if it was already taken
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
