// Finds objectives that no stage of any dungeon asks for in a whole year, and rooms that no dungeon can have.
#pragma once
#include <fmt/format.h>

#include <deque>

#include "engine/assets/assets.hpp"
#include "engine/assets/content_check.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_catalog.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"
#include "game/dungeons/endless/dungeon_endless_settings.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "game/dungeons/logic/plan/objective_picker.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/objectives/dungeon_objective_pool.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"

namespace NeverAsked {
class Planned {  // a dungeon, and the rules of its plans
 public:
  explicit Planned(const DungeonSettings& dungeon) : _guid(dungeon.Guid.ToString()), _pool(dungeon.Objectives->Pool()) {
    for (auto& level : dungeon.Levels)
      for (auto& stage : level->Stages) {
        const auto settings = stage->GenerationSettings.Load().WaitNow();
        _blocks.Add(*settings);
        _rules.push_back(settings->ToRules(DungeonPlans::KeyFor(stage)));
      }
    for (auto& stage : dungeon.Endless->Stages) _blocks.Add(*stage->GenerationSettings.Load().WaitNow());
  }

  // Adds the ids of all objectives except fallbacks and those whose first floor is deeper than any dungeon.
  void NoteObjectives(std::set<std::string>& ids) const {
    for (auto* some : {&_pool.Easy, &_pool.Exploration, &_pool.Trial})
      for (auto& spec : *some)
        if (spec.MinFloor <= StageKey::Floors) ids.insert(spec.Id);
  }
  bool MayHave(const std::string& room) const { return _blocks.TryGet(room); }
  void RemoveAsked(DungeonDate monday, std::set<std::string>& ids) const {
    for (auto& floor : DayPlanBuilder::Build(_guid, monday, _rules, _blocks, {}).Floors)
      for (auto& stage : ObjectivePicker::PickFloor(floor.Floor, floor.Stages, _pool))
        for (auto* pick : {&stage.Clear, &stage.Exploration, &stage.Trial}) ids.erase(pick->Id);
  }

 private:
  std::string _guid;
  const ObjectivePool& _pool;
  std::vector<GenerationRules> _rules;
  DungeonBlockCatalog _blocks;
};

// All turned copies of a room are in one file, and are reported once.
inline void CheckRooms(const std::deque<Planned>& dungeons, ContentCheck& check) {
  std::set<std::string_view> told;
  for (auto& entry : Assets::All()) {
    const auto model = entry->Object.As<Template>();
    const auto room = model ? model->Root().Find<DungeonBlockMetadata>() : nullptr;
    if (!room || room->PrefabGuid().empty()) continue;
    auto mayHave = [&](const Planned& dungeon) { return dungeon.MayHave(room->PrefabGuid()); };
    if (std::ranges::none_of(dungeons, mayHave) && told.insert(entry->File).second)
      check.Problems.push_back(
          fmt::format("{}: no dungeon has the room {}: name it in a generation.json", entry->File, entry->Name));
  }
}

inline void Check(ContentCheck& check) {
  std::deque<Planned> dungeons;
  for (auto& entry : Assets::All())
    if (const auto dungeon = entry->Object.As<DungeonSettings>()) dungeons.emplace_back(*dungeon);
  CheckRooms(dungeons, check);
  std::set<std::string> unasked;
  for (auto& dungeon : dungeons) dungeon.NoteObjectives(unasked);

  constexpr int Weeks = 52;
  DungeonDate monday{2026, 1, 5};
  for (int week = 0; week < Weeks && !unasked.empty(); ++week, monday = monday.AddDays(7))
    for (auto& dungeon : dungeons) dungeon.RemoveAsked(monday, unasked);
  for (auto& id : unasked) check.Problems.push_back(fmt::format("no stage of any dungeon ever asks for \"{}\"", id));
}
}  // namespace NeverAsked
