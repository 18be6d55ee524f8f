/*
 * Reads and checks an objective's content, and converts its spec for the picker.
 */
#include "game/dungeons/objectives/dungeon_objective_definition.hpp"

#include <limits>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"

REGISTER_TYPE(DungeonObjectiveDefinition);

ObjectiveSpec DungeonObjectiveDefinition::ToSpec() const {
  // Changes a copy, so _spec keeps the 0 as written. A maximum of 0 becomes the largest int, while
  // 3 stays 3.
  ObjectiveSpec spec = _spec;
  for (FactRequirement& rule : spec.Requires)
    if (rule.Max < 1) rule.Max = std::numeric_limits<int>::max();
  return spec;
}

void DungeonObjectiveDefinition::Describe(Fields& f) {
  _spec.Describe(f);
  f("title", Title);
  f("rule", Rule);
  f("icon", Icon);
}

void DungeonObjectiveDefinition::Validate(Checker& check) const { check.Expect(!Id().empty(), "has no id"); }
