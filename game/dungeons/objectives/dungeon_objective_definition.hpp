// An objective that the stages of a dungeon can have, and how the player reads it.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/dungeons/logic/plan/objective_spec.hpp"

class Sprite;

class DungeonObjectiveDefinition : public Asset {
 public:
  // {0} is the picked target, {1} the picked element or, without one, the second number.
  LocString Title, Rule;
  Ptr<Sprite> Icon;

  const std::string& Id() const { return _spec.Id; }
  ObjectiveSlot Slot() const { return _spec.Slot; }
  ObjectiveKind Kind() const { return _spec.Kind; }
  ObjectiveSpec ToSpec() const;  // for the picker

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  ObjectiveSpec _spec;  // as written in content, where a requirement's maximum of 0 means no limit
};
