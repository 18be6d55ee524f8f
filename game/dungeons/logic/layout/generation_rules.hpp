// The rules by which a stage's layout is built, and the result.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

// Interchangeable copies of one special room, by template GUID.
struct SpecialRoomRule {
  std::vector<std::string> Blocks;
  double Chance = 0;  // that a layout wants the room
};

struct GenerationRules {
  StageKey Stage;
  std::vector<std::string> StartBlocks, WalkThroughBlocks, DeadEndBlocks, EndBlocks, ExitBlocks;  // template GUIDs
  std::vector<SpecialRoomRule> SpecialRooms;
  int PathLength = 0;  // blocks from the start to the one before the end block; also how deep branches go
  int MinBlocks = 0;   // without the start
  int MaxBlocks = 0;   // start and walk-through blocks; below 1: no limit
  int Keys = 0, Fragments = 0;
  int AttemptCap = 200;
  int OverlapToleranceMm = 1;
  bool NoStacking = false;          // no block above another
  int MaxDeadEndRepeats = 0;        // copies of one room, if possible; below 1: no limit
  bool SpreadWalkThroughs = false;  // prefer rooms placed less often, and those that the stage before lacks
};

enum class LayoutFailure {
  None,
  MissingBlockMetadata,
  NoStartBlock,
  TooFewBlocks,
  NoEndBlockFits,
  NoExitBlockFits,
  AttemptCapReached,
  Disconnected,
};

struct LayoutResult {
  std::shared_ptr<const ::Layout> Layout;  // shared with the stage's prediction
  LayoutFailure Failure = LayoutFailure::None;
  int Attempts = 0;

  bool Success() const { return Failure == LayoutFailure::None && Layout; }
};
