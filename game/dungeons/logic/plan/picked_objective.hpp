// The objectives of a stage: one for each star.
#pragma once
#include <string>

#include "game/dungeons/logic/plan/objective_spec.hpp"
#include "game/dungeons/logic/stage_key.hpp"

// ObjectivePicker fills it with a copy of the spec's data, so it doesn't depend on the pool
// afterwards.
struct PickedObjective {
  std::string Id;  // empty when nothing was picked
  ObjectiveSlot Slot = ObjectiveSlot::Clear;
  ObjectiveKind Kind = ObjectiveKind::OpenLastDoor;
  std::string Group;
  int Target = 0, Second = 0;
  DungeonElement Element = DungeonElement::None;
  bool CanFail = false;
  WinMoment WinsAt = WinMoment::WhenReached;
  // Stays false for the pool's Clear objective, even when that stands in for a missing easy one.
  bool IsFallback = false;

  explicit operator bool() const { return !Id.empty(); }
  friend bool operator==(const PickedObjective&, const PickedObjective&) = default;
};

struct StageObjectives {
  StageKey Stage;
  PickedObjective Clear, Exploration, Trial;

  // Slots other than Trial and Exploration give Clear.
  const PickedObjective& operator[](ObjectiveSlot slot) const {
    return slot == ObjectiveSlot::Trial ? Trial : slot == ObjectiveSlot::Exploration ? Exploration : Clear;
  }
};
