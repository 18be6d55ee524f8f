// All objectives of a dungeon.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/dungeons/objectives/dungeon_objective_definition.hpp"

class DungeonObjectivePool : public Asset {
 public:
  double BlockKillWindowSeconds = 4, MultikillWindowSeconds = 6;  // for objectives without a window of their own

  const ObjectivePool& Pool() const;                                      // for the picker
  Ref<const DungeonObjectiveDefinition> Find(std::string_view id) const;  // null if there is no such objective
  std::vector<std::string> Ids() const;

  std::string ContentHash() const;  // changes whenever an objective does

  void Describe(Fields& f) override;
  void OnLoaded() override;

 private:
  using Definition = Ptr<DungeonObjectiveDefinition>;
  using ById = std::map<std::string, Ref<const DungeonObjectiveDefinition>, std::less<>>;

  const ById& Known() const;

  Definition _clear, _fallbackEasy, _fallbackExploration, _fallbackTrial;
  std::vector<Definition> _easy, _exploration, _trial;

  mutable std::optional<ObjectivePool> _pool;  // this and _byId are created on first use
  mutable std::optional<ById> _byId;
};
