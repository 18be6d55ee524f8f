// Random but sound dungeons, for tests and benchmarks: blocks with all they may hold, and the rules of 24 stages. The
// same seed gives the same dungeon until this file changes, so store nothing that was made from one.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/layout/generation_rules.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

// All randomness comes from one stream, _random, so a draw that is added, removed or moved changes
// everything drawn after it. The blocks must exist before the rules, because each stage copies the
// lists of block Guids that AddBlocks collects in _rules.
struct RandomDungeon {
  std::string Guid;
  BlockCatalog Catalog;
  // With three stages to a floor, stage s of floor f is at (f - 1) * 3 + s - 1, so stage 2 of
  // floor 3 is Stages[7].
  std::vector<GenerationRules> Stages;  // of floors 1 to 8, in order

  explicit RandomDungeon(uint64_t seed) : _random(seed) {
    // Set here and not in the initializer list, because _random is declared after Guid and so is
    // initialized later.
    Guid = NewGuid();
    _cell = _random.NextInt(6000, 12000);
    AddBlocks();
    for (int floor = 1; floor <= StageKey::Floors; ++floor)
      for (int stage = 1; stage <= StageKey::StagesPerFloor; ++stage) Stages.push_back(NewRules({floor, stage}));
  }

 private:
  static constexpr Facing Sides[] = {Facing::PosZ, Facing::PosX, Facing::NegZ, Facing::NegX};
  static constexpr int Height = 5000;
  static constexpr int Wall = 500;  // millimetres between a room's solid box and its openings

  // The halves are drawn in two declarators, which run in order. As two arguments of one call
  // their order would be unspecified, and the Guid could differ between compilers.
  std::string NewGuid() {
    uint64_t high = _random.NextU64(), low = _random.NextU64();
    return BlockGuids::FromHashes(high, low).ToString();
  }
  // Returns a copy, since callers pass temporary arrays that are gone after the call. The list may
  // not be empty.
  template <class List> auto AnyOf(const List& list) { return std::data(list)[_random.NextInt(int(std::size(list)))]; }
  // 1.0 is listed twice, so a third of the chances are certain and a sixth are impossible.
  double AnyChance() { return AnyOf(std::array{0.0, 0.25, 0.5, 0.75, 1.0, 1.0}); }

  // For each side there are dead ends, ends and exits that open there, so that most stages can be built.
  void AddBlocks() {
    for (StagePassage passage : {StagePassage::Door, StagePassage::Hoist})
      for (int i = 0; i < 2; ++i) {
        BlockMetadata start = NewBlock("Start", BlockRole::Start, 2);
        start.Passage = passage;
        // The two starts of a passage surely open to PosZ and PosX, in that order. The sure side
        // takes no draw, because || stops before Chance.
        for (Facing side : Sides)
          if (side == Sides[i] || _random.Chance(0.4)) Open(start, side, ConnectorFlags::Exit);
        Add(start, _rules.StartBlocks);
      }
    // Gives 6 to 15 rooms. The number counts down and becomes part of the name, which keeps the
    // names of the rooms apart.
    for (int room = _random.NextInt(6, 16); room > 0; --room) AddRoomWithCopies(room);
    for (Facing side : Sides) {
      AddDeadEnds(side);
      AddEnd(side);
      for (StagePassage passage : {StagePassage::Door, StagePassage::Hoist}) {
        BlockMetadata exit = NewBlock("Exit", BlockRole::Exit, 1);
        exit.Passage = passage;
        exit.HasExitDoor = true;
        Open(exit, side, ConnectorFlags::Entrance);
        Add(exit, _rules.ExitBlocks);
      }
    }
    for (BlockRole role : {BlockRole::Vault, BlockRole::Secret, BlockRole::Resurrection}) {
      // The rule is filled as a local and copied into _rules only after its four rooms, one for
      // each side, are in its list.
      SpecialRoomRule rule{.Chance = AnyChance()};
      for (Facing side : Sides) {
        BlockMetadata room = NewBlock(std::string(role == BlockRole::Vault ? "Vault" : "Cell"), role, 1);
        Open(room, side, ConnectorFlags::Entrance);
        Add(room, rule.Blocks);
      }
      _rules.SpecialRooms.push_back(rule);
    }
  }

  // Some names differ only by an ending that WalkThroughRepeats drops, such as Ossuary and
  // OssuarySpears, so that different rooms can count as repeats of each other.
  void AddRoomWithCopies(int number) {
    static constexpr const char* Names[] = {"Hall",    "NaveAmbush", "Nave",   "OssuarySpears",
                                            "Ossuary", "Block",      "Block-x"};
    std::string name = std::string(AnyOf(Names)) + "-" + std::to_string(number);
    BlockMetadata room = NewBlock(name, BlockRole::WalkThrough, 3);
    for (Facing side : Sides)
      if (_random.Chance(0.8)) Open(room, side, _random.Chance(0.8) ? ConnectorFlags::All : ConnectorFlags::Entrance);
    // A room to walk through needs a way in and a way out. With four sides at 0.8 each, fewer than
    // two openings come up in about 3 of 100 tries. Nothing has been added yet, so the room can
    // simply be drawn anew under the same number.
    if (room.Connectors.size() < 2) {
      AddRoomWithCopies(number);
      return;
    }
    room.BeastDen = _random.Chance(0.05);
    Add(room, _rules.WalkThroughBlocks);

    // Add works on its own copy, so room still has neither distances nor furniture here, and the
    // twin gets its own. NewBlock also draws a size for the twin, which the copied boxes replace.
    auto addTwin = [&](std::vector<std::string>& list) {  // of the same shape, with other things inside
      BlockMetadata twin = NewBlock(name + "-2", BlockRole::WalkThrough, 1);
      twin.Connectors = room.Connectors;
      twin.Boxes = room.Boxes;
      twin.SpacerBoxes = room.SpacerBoxes;
      Add(twin, list);
    };
    if (_random.Chance(0.3)) addTwin(_rules.WalkThroughBlocks);
    // The twin goes into a new rule of its own. The reference to that rule's list stays valid, as
    // addTwin adds nothing to SpecialRooms.
    if (_random.Chance(0.1)) addTwin(_rules.SpecialRooms.emplace_back(SpecialRoomRule{.Chance = AnyChance()}).Blocks);
  }

  void AddDeadEnds(Facing side) {
    for (const char* name : {"Cave-1", "Cave-2", "Shrine", "Grave", "Cellar", "Well"}) {
      BlockMetadata deadEnd = NewBlock(name, BlockRole::DeadEnd, 2);
      Open(deadEnd, side, ConnectorFlags::Entrance);
      if (_random.Chance(0.1)) Open(deadEnd, Opposite(side), ConnectorFlags::Exit);  // which is never used
      Add(deadEnd, _rules.DeadEndBlocks);
    }
    BlockMetadata cap = NewBlock("Cap", BlockRole::DeadEnd, 1);  // so thin that it fits between two rooms
    Open(cap, side, ConnectorFlags::Entrance);
    // The depth of 400 is less than the 500 that a neighbour leaves free behind its opening. Open
    // had to come first, since it works out the opening's place from the box that is replaced
    // below.
    int depth = Wall - 100, wide = _cell / 4;
    Int3 at = cap.Connectors[0].Position, inward = side == Facing::PosX   ? Int3{-depth, 0, 0}
                                                   : side == Facing::NegX ? Int3{depth, 0, 0}
                                                   : side == Facing::PosZ ? Int3{0, 0, -depth}
                                                                          : Int3{0, 0, depth};
    Int3 along = inward.X ? Int3{0, 0, wide} : Int3{wide, 0, 0}, other = at + inward;
    // With a cell of 8000 and an opening to PosX at (8000, 0, 4000), other is (7600, 0, 4000) and
    // wide is 2000, so the box goes from (7600, 0, 2000) to (8000, 2500, 6000).
    cap.Boxes = {{Int3{std::min(at.X, other.X), at.Y, std::min(at.Z, other.Z)} - along,
                  Int3{std::max(at.X, other.X), at.Y + Height / 2, std::max(at.Z, other.Z)} + along}};
    // NewBlock may have given the cap a spacer as large as a whole cell, which would undo its
    // thinness. Without a scene, Add doesn't furnish it either, so Spot never sees this unusual
    // box.
    cap.SpacerBoxes.clear();
    cap.IsCap = true;
    cap.HasBlockScene = false;
    Add(cap, _rules.DeadEndBlocks);
  }

  void AddEnd(Facing side) {
    BlockMetadata end = NewBlock("End", BlockRole::End, 2);
    end.EndChallenge = AnyOf(std::array{"EmptyHall", "Keys", "Fragments", "Mirrors", "Siege", "Boss"});
    end.ChallengeBudgetSeconds = _random.NextInt(200);
    end.Doors.push_back({_random.Chance(0.5) ? MapDoorKind::PreExit : MapDoorKind::Boss, {0, 0, _cell / 2}});
    Open(end, side, ConnectorFlags::Entrance);
    // The exit is never on the entrance's side: it is opposite, or on the side whose value differs
    // in the lowest bit.
    Open(end, AnyOf(std::array{Opposite(side), Facing(int(side) ^ 1)}), ConnectorFlags::Exit);
    Add(end, _rules.EndBlocks);
  }

  // A room that is up to this many cells wide and deep, still without openings.
  BlockMetadata NewBlock(std::string name, BlockRole role, int mostCells) {
    BlockMetadata block{
        .PrefabGuid = NewGuid(), .SceneGuid = NewGuid(), .Name = std::move(name), .Family = "Any", .Role = role};
    int width = _cell * _random.NextInt(1, mostCells + 1), depth = _cell * _random.NextInt(1, mostCells + 1);
    // The first box leaves Wall free all around: two cells of 8000 give 500 to 15500. Open and
    // Spot read Boxes[0], so it must stay the first and keep its width and depth until they are
    // done.
    block.Boxes = {{{Wall, 0, Wall}, {width - Wall, Height, depth - Wall}}};
    if (_random.Chance(0.2)) block.Boxes.push_back({{Wall, Height, Wall}, {_cell - Wall, 2 * Height, _cell - Wall}});
    if (_random.Chance(0.2)) block.SpacerBoxes = {{{0, Height, 0}, {width, Height + 2000, depth}}};
    block.HasBlockScene = _random.Chance(0.9);
    return block;
  }

  // Makes an opening in the middle of a cell of that side; some lie 5 m higher.
  void Open(BlockMetadata& block, Facing side, ConnectorFlags flags) {
    int width = block.Boxes[0].Max.X + Wall, depth = block.Boxes[0].Max.Z + Wall;
    // Picks a whole cell and goes to its middle, so a side of 16000 with cells of 8000 gives 4000
    // or 12000.
    auto along = [&](int length) { return _cell * _random.NextInt(length / _cell) + _cell / 2; };
    Int3 position{side == Facing::PosX ? width : 0, 0, side == Facing::PosZ ? depth : 0};
    (side == Facing::PosX || side == Facing::NegX ? position.Z : position.X) =
        along(side == Facing::PosX || side == Facing::NegX ? depth : width);
    // The solid box grows to twice the height, so that there is still room behind an opening at
    // 5000.
    if (block.Role == BlockRole::WalkThrough && _random.Chance(0.1)) {
      position.Y = Height;
      block.Boxes[0].Max.Y = 2 * Height;
    }
    // Both numbers are the opening's index in Connectors, taken before it is added.
    block.Connectors.push_back({position, side, flags, int(block.Connectors.size()), int(block.Connectors.size())});
  }

  // Call this after the last Open, since the table of distances is sized by the openings. The
  // block is taken by value, so the caller's own stays unfurnished.
  void Add(BlockMetadata block, std::vector<std::string>& list) {
    size_t openings = block.Connectors.size();
    // The table has a row and a column for each opening. With three openings i is 0, 4 and 8 on
    // the diagonal, where the distance is 0; with a cell of 8000, i = 1 gives 8 * 2 = 16 metres.
    for (size_t i = 0; i < openings * openings; ++i)
      block.ConnectorDistances.push_back(i % (openings + 1) ? float(_cell) / 1000 * float(1 + i % 3) : 0);
    if (block.HasBlockScene) Furnish(block);
    // The Guid must be copied before the block is moved into the catalog.
    list.push_back(block.PrefabGuid);
    Catalog.Add(std::move(block));
  }

  void Furnish(BlockMetadata& block) {
    // Runs add between 0 and most times. The number is drawn before the first call, so draws
    // inside add don't change it.
    auto several = [&](int most, auto add) {
      for (int i = _random.NextInt(most + 1); i > 0; --i) add();
    };
    auto elements = [&] {
      std::vector<DungeonElement> some;
      several(3, [&] { some.push_back(DungeonElement(_random.NextInt(1, 8))); });
      return some;
    };
    several(6, [&] {
      // The values in braces are evaluated from left to right, which keeps the order of the draws
      // fixed.
      block.Spawners.push_back(
          {NewGuid(), EnemySlotType(_random.NextInt(4)), _random.Chance(0.2), Chain(), Spot(block)});
    });
    several(4, [&] {
      RandomPrefabSlotMeta slot{.Guid = NewGuid(), .KeepChain = Chain(), .Probability = AnyChance()};
      several(3, [&] {
        slot.Options.push_back({"Option", _random.Chance(0.5), AnyChance(), elements(), _random.NextInt(3)});
      });
      block.RandomPrefabs.push_back(slot);
    });
    several(3, [&] {
      ChestKind kind = _random.Chance(0.5) ? ChestKind::Guarded : ChestKind(_random.NextInt(4));
      block.Chests.push_back(
          {NewGuid(), kind, Chain(), false, false, AnyChance(), AnyChance(), Spot(block), Spot(block)});
    });
    several(5, [&] {
      static constexpr TrapKind Kinds[] = {TrapKind::SpearSpikes, TrapKind::SwingBlade, TrapKind::Turret,
                                           TrapKind::HarpyPlate,  TrapKind::Geyser,     TrapKind::Gust,
                                           TrapKind::PitGate};
      TrapMeta trap{.Guid = NewGuid(), .Kind = AnyOf(Kinds), .KeepChain = Chain(), .Elements = elements()};
      if (_random.Chance(0.5)) {
        trap.RandomizerGuid = NewGuid();
        trap.RandomizerProbability = AnyChance();
      }
      // A harpy plate gets a chance in each case, other traps in one of five.
      if (trap.Kind == TrapKind::HarpyPlate || _random.Chance(0.2)) trap.HarpyChance = AnyChance();
      trap.Element = DungeonElement(_random.NextInt(8));
      trap.Damages = _random.Chance(0.8);
      trap.Repeatable = _random.Chance(0.5);
      trap.HitsEnemies = _random.Chance(0.5);
      trap.PlateCount = _random.NextInt(3);
      trap.IsEndChallenge = block.Role == BlockRole::End && _random.Chance(0.5);
      block.Traps.push_back(trap);
    });
    several(5, [&] { block.Destructibles.push_back({DestructibleKind(_random.NextInt(4)), Chain()}); });
    for (auto* slots : {&block.PickupSlots, &block.ShrineSlots, &block.InscriptionSlots})
      several(2, [&] { slots->push_back({NewGuid(), Chain(), Spot(block)}); });
  }

  std::vector<KeepLink> Chain() {
    std::vector<KeepLink> chain;
    // The draw is 0 to 3 and the loop stops at 1, so half of the chains are empty, a quarter have
    // one link and a quarter have two.
    for (int i = _random.NextInt(4); i > 1; --i) chain.push_back({NewGuid(), AnyChance()});
    return chain;
  }
  // A spot on the floor within the first box, whose near corner is at Wall.
  Int3 Spot(const BlockMetadata& block) {
    Int3 max = block.Boxes[0].Max;
    return {_random.NextInt(Wall, max.X), 0, _random.NextInt(Wall, max.Z)};
  }

  GenerationRules NewRules(StageKey stage) {
    GenerationRules rules = _rules;
    rules.Stage = stage;
    bool isLimited = _random.Chance(0.9);  // without a limit, long paths give hundreds of blocks
    // The path is 1 to 9 long with a limit and 1 to 4 without.
    rules.PathLength = _random.NextInt(1, isLimited ? 10 : 5);
    rules.MinBlocks = _random.NextInt(rules.PathLength + 3);
    // MaxBlocks is at least the length of the path when there is a limit; 0 stands for none.
    rules.MaxBlocks = isLimited ? rules.PathLength + _random.NextInt(12) : 0;
    rules.Keys = _random.NextInt(4);
    rules.Fragments = _random.NextInt(6);
    rules.AttemptCap = _random.Chance(0.9) ? 200 : _random.NextInt(20);
    rules.OverlapToleranceMm = _random.NextInt(3);
    rules.NoStacking = _random.Chance(0.5);
    // Uses MaxBlocks, so it has to come after it: a limit of 16 gives 2 + 4 = 6, and no limit
    // gives 7.
    rules.MaxDeadEndRepeats = _random.Chance(0.3) ? 0 : 2 + (isLimited ? rules.MaxBlocks / 4 : 5);
    rules.SpreadWalkThroughs = _random.Chance(0.7);
    return rules;
  }

  SplitMix64 _random;
  int _cell = 0;  // rooms are whole cells wide and deep
  // Filled by AddBlocks and then copied for each stage, so the stages share their blocks and
  // differ in the numbers that NewRules draws.
  GenerationRules _rules;
};
