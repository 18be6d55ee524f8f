// The plan of a dungeon for one cycle: its floors and stages, their layouts, and what lies where.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/layout/generation_rules.hpp"
#include "game/dungeons/logic/layout/room_repeats.hpp"
#include "game/dungeons/logic/plan/key_spot.hpp"
#include "game/dungeons/logic/plan/predicted_stage.hpp"

// Points to the blocks of the catalogue it was built from.
struct StagePlan {
  StageKey Key;
  uint64_t StageSeed = 0;
  std::optional<RoomNames> PreviousRooms;  // to be avoided: see WalkThroughRepeats::RoomsBefore
  StagePassage Arrival = StagePassage::Door;
  LayoutResult Generation;
  PredictedStage Prediction;  // has only the stage's key if there is no layout
  std::vector<KeySpot> Keys, Fragments;
  std::vector<KeySpot> Relics, Shrines, Inscriptions;  // placed when the stage is entered, as its objectives need
  std::vector<int> LoreLines;                          // one for each inscription

  const ::Layout* Layout() const { return Generation.Layout.get(); }
  const StageFacts& Facts() const { return Prediction.Facts; }
};

struct FloorPlan {
  int Floor = 0;
  uint64_t FloorSeed = 0;
  std::vector<StagePlan> Stages;  // in ascending order
};

struct DayPlan {
  std::string DungeonGuid;
  DungeonDate Date;  // the first day of the cycle
  uint64_t RootSeed = 0;
  std::vector<FloorPlan> Floors;  // those that have stages, in ascending order

  const FloorPlan* GetFloor(int floor) const;
  const StagePlan* TryGet(StageKey key) const;
  StagePlan* TryGet(StageKey key) { return const_cast<StagePlan*>(std::as_const(*this).TryGet(key)); }
};
