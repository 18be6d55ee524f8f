#include "game/dungeons/logic/layout/layout_generator.hpp"

#include <algorithm>
#include <deque>
#include <limits>
#include <map>
#include <memory>

#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/logic/layout/layout_connectivity.hpp"
#include "game/dungeons/logic/layout/layout_tree.hpp"
#include "game/dungeons/logic/layout/special_rooms.hpp"

namespace {
constexpr int PlacementBudget = 4000;      // tries to place a block, after which an attempt ends at its next failure
constexpr int SpreadAttempts = 20;         // the first attempts, which prefer walk-through rooms placed less often
constexpr int AvoidPreviousAttempts = 10;  // those that also avoid the rooms of the stage before
constexpr int RepeatRejections = 12;       // layouts rejected for too many equal dead ends before the first is used
constexpr int ConnectivityToleranceMm = 10;

// Grows a tree depth first: the main path, then the branches from its free exits, with backtracking. The number and
// order of the random draws must stay the same, even for candidates that are never tried: saves rely on it.
class LayoutBuilder {
 public:
  LayoutBuilder(const GenerationRules& rules, const IBlockCatalog& catalog, uint64_t stageSeed,
                const std::optional<RoomNames>& previousRooms, StagePassage arrival)
      : _rules(rules),
        _catalog(catalog),
        _stageSeed(stageSeed),
        _previousRooms(previousRooms),
        _arrival(arrival),
        _random(DungeonSeeds::Stream(stageSeed, "layout")),
        _tree(rules.OverlapToleranceMm, rules.NoStacking),
        _specials(stageSeed) {}

  LayoutResult Build() {
    if (LayoutFailure failure = Prepare(); failure != LayoutFailure::None) return {{}, failure, 0};

    std::shared_ptr<const Layout> firstRejected;
    int rejected = 0, cap = std::max(1, _rules.AttemptCap);
    bool disconnected = false;
    for (int attempt = 1; attempt <= cap && rejected < RepeatRejections; ++attempt) {
      _spread = _rules.SpreadWalkThroughs && attempt <= SpreadAttempts;
      _avoidPrevious = _spread && attempt <= AvoidPreviousAttempts;
      if (!Grow()) continue;
      _specials.PlaceIn(_tree);
      auto layout = std::make_shared<const Layout>(_tree.ToLayout(_rules.Stage, _stageSeed, attempt));
      if (!LayoutConnectivity::IsConnected(*layout, ConnectivityToleranceMm)) {
        disconnected = true;
        continue;
      }
      if (_rules.MaxDeadEndRepeats < 1 || DeadEndRepeats::MostRepeats(*layout) <= _rules.MaxDeadEndRepeats)
        return {std::move(layout), LayoutFailure::None, attempt};
      if (++rejected == 1) firstRejected = std::move(layout);
    }
    if (firstRejected) return {firstRejected, LayoutFailure::None, firstRejected->Attempts};
    return {{}, disconnected ? LayoutFailure::Disconnected : LayoutFailure::AttemptCapReached, cap};
  }

 private:
  LayoutFailure Prepare() {
    if (_rules.StartBlocks.empty()) return LayoutFailure::NoStartBlock;
    if (!Resolve(_rules.StartBlocks, _starts) || !Resolve(_rules.WalkThroughBlocks, _walkThroughs) ||
        !Resolve(_rules.DeadEndBlocks, _deadEnds) || !Resolve(_rules.EndBlocks, _ends) ||
        !Resolve(_rules.ExitBlocks, _exits))
      return LayoutFailure::MissingBlockMetadata;
    std::erase_if(_starts, [&](const BlockTemplate* start) { return start->Block->Passage != _arrival; });
    if (_starts.empty()) return LayoutFailure::NoStartBlock;
    if (_ends.empty()) return LayoutFailure::NoEndBlockFits;
    if (_exits.empty()) return LayoutFailure::NoExitBlockFits;

    if (_rules.SpreadWalkThroughs) NumberRooms(_walkThroughs, WalkThroughRepeats::RoomOf, _previousRooms);
    if (_rules.MaxDeadEndRepeats > 0) NumberRooms(_deadEnds, DeadEndRepeats::RoomOf, {});
    for (const SpecialRoomRule& special : _rules.SpecialRooms) {
      BlockTemplates copies;
      if (!Resolve(special.Blocks, copies)) return LayoutFailure::MissingBlockMetadata;
      _specials.Roll(special.Chance, std::move(copies));
    }
    return LayoutFailure::None;
  }

  bool Resolve(const std::vector<std::string>& guids, BlockTemplates& blocks) {
    blocks.reserve(guids.size());
    for (const std::string& guid : guids) {
      const BlockMetadata* block = _catalog.TryGet(guid);
      if (!block) return false;
      blocks.push_back(&_templates.emplace_back(*block));
    }
    return true;
  }

  template <class RoomOf>
  void NumberRooms(BlockTemplates& blocks, RoomOf roomOf, const std::optional<RoomNames>& roomsBefore) {
    std::map<std::string, int, std::less<>> rooms;
    for (BlockTemplate* block : blocks) {
      std::string name(roomOf(block->Block->Name));
      block->InStageBefore = roomsBefore && roomsBefore->contains(name);
      block->Room = rooms.try_emplace(std::move(name), int(rooms.size())).first->second;
    }
    _placedOfRoom.resize(std::max(_placedOfRoom.size(), rooms.size()));
  }

  bool Grow() {
    _budget = PlacementBudget;
    _tree.Restart(AnyOf(_starts));
    _end = &AnyOf(_ends);
    const auto& openings = _end->Block->Connectors;
    auto entrance = std::ranges::find_if(openings, &LayoutConnector::IsEntrance);
    if (entrance == openings.end()) return false;
    _endParentFacing = Opposite(entrance->Facing);

    _grown = 1;
    if (!GrowMainPath(0, std::min(std::max(_rules.PathLength, 1), MostGrown()) - 1)) return false;
    _tree.MarkMainPath();

    for (int node = 0, mainPath = _tree.Size(); node < mainPath; ++node) {
      BlockRole role = _tree[node].Role;
      if ((role == BlockRole::Start || role == BlockRole::WalkThrough) && !FillExits(node)) return false;
    }
    return _tree.Size() - 1 >= _rules.MinBlocks;
  }

  bool GrowMainPath(int parent, int remaining) {
    std::vector<int> exits;
    for (int i = 0; i < int(_tree[parent].Connectors().size()); ++i)
      if (_tree[parent].Connectors()[size_t(i)].IsExit() && i != _tree[parent].EntryConnector) exits.push_back(i);
    exits = _random.OrderBy(exits);

    if (remaining == 0) {
      for (int exit : exits) {
        if (_tree[parent].Connectors()[size_t(exit)].Facing != _endParentFacing) continue;
        if (TryPlaceEnd(parent, exit)) return true;
        if (IsExhausted()) return false;
      }
      return false;
    }
    for (int exit : exits) {
      auto growOn = [&](int node) { return GrowMainPath(node, remaining - 1); };
      auto settled = TryInTurn(_walkThroughs, BlockRole::WalkThrough, _spread,
                               [&](const BlockTemplate& room) { return TryPlaceRoom(room, parent, exit, growOn); });
      if (settled) return *settled;
    }
    return false;
  }

  bool TryPlaceEnd(int parent, int connector) {
    int end = _tree.Size();
    if (!TryPlace(*_end, parent, connector, BlockRole::End)) return false;
    const auto openings = _tree[end].Connectors();
    for (int i = 0; i < int(openings.size()); ++i) {
      if (!openings[size_t(i)].IsExit() || i == _tree[end].EntryConnector) continue;
      for (const BlockTemplate* exit : _random.OrderBy(_exits))
        if (TryPlace(*exit, end, i, BlockRole::Exit)) return true;
      break;  // only the first exit connector of the end block is tried
    }
    _tree.CutFrom(end);
    return false;
  }

  bool FillExits(int node) {
    for (int i = 0; i < int(_tree[node].Connectors().size()); ++i)
      if (_tree.IsOpenExit(node, i) && !FillBranch(node, i)) return false;
    return true;
  }

  bool FillBranch(int parent, int connector) {
    if (_tree[parent].Depth + 1 < _rules.PathLength && _grown < MostGrown()) {
      auto growOn = [&](int node) { return FillExits(node); };
      auto settled = TryInTurn(_walkThroughs, BlockRole::WalkThrough, _spread, [&](const BlockTemplate& room) {
        return TryPlaceRoom(room, parent, connector, growOn);
      });
      if (settled) return *settled;
    }
    return TryInTurn(_deadEnds, BlockRole::DeadEnd, _rules.MaxDeadEndRepeats > 0,
                     [&](const BlockTemplate& room) { return TryPlace(room, parent, connector, BlockRole::DeadEnd); })
        .value_or(false);
  }

  // Tries the blocks in random order, or with `rarestFirst` those of the least used rooms first. Returns true once a
  // block is placed, false if one fails after the attempt's budget is used up, and nullopt if no block fits.
  template <class TryBlock>
  std::optional<bool> TryInTurn(const BlockTemplates& blocks, BlockRole role, bool rarestFirst, TryBlock tryBlock) {
    struct Candidate {
      int Rank;
      double Draw;
      size_t Index;
      auto operator<=>(const Candidate&) const = default;
    };
    if (rarestFirst) CountRooms(role);
    std::vector<Candidate> heap;  // usually one of the first fits, so sorting all of them would be wasted
    heap.reserve(blocks.size());
    for (size_t i = 0; i < blocks.size(); ++i)
      heap.emplace_back(rarestFirst ? RankOf(*blocks[i]) : 0, _random.NextDouble(), i);
    std::make_heap(heap.begin(), heap.end(), std::greater());

    while (!heap.empty()) {
      std::pop_heap(heap.begin(), heap.end(), std::greater());
      if (tryBlock(*blocks[heap.back().Index])) return true;
      if (IsExhausted()) return false;
      heap.pop_back();
    }
    return std::nullopt;
  }

  void CountRooms(BlockRole role) {
    std::ranges::fill(_placedOfRoom, 0);
    for (const LayoutTree::Node& node : _tree.Nodes())
      if (node.Role == role) ++_placedOfRoom[size_t(node.Template->Room)];
  }
  int RankOf(const BlockTemplate& block) const {
    return 2 * _placedOfRoom[size_t(block.Room)] + (_avoidPrevious && block.InStageBefore);
  }

  // Places a walk-through room and everything that grows from it. If that fails, places nothing and returns false.
  template <class GrowOn> bool TryPlaceRoom(const BlockTemplate& room, int parent, int connector, GrowOn growOn) {
    int node = _tree.Size();
    if (!TryPlace(room, parent, connector, BlockRole::WalkThrough)) return false;
    ++_grown;
    if (growOn(node)) return true;
    _tree.CutFrom(node);
    --_grown;  // only for this room: rooms that are cut with it still count, and saves rely on that
    return false;
  }

  bool TryPlace(const BlockTemplate& block, int parent, int connector, BlockRole role) {
    --_budget;
    // Blocks that never overlap could grow for ever, since only a failure ends an exhausted attempt.
    return _tree.Size() <= PlacementBudget && _tree.TryAdd(block, parent, connector, role);
  }
  bool IsExhausted() const { return _budget <= 0; }

  int MostGrown() const { return _rules.MaxBlocks >= 1 ? _rules.MaxBlocks : std::numeric_limits<int>::max(); }
  const BlockTemplate& AnyOf(const BlockTemplates& blocks) {
    return *blocks[size_t(_random.NextInt(int(blocks.size())))];
  }

  const GenerationRules& _rules;
  const IBlockCatalog& _catalog;
  uint64_t _stageSeed;
  const std::optional<RoomNames>& _previousRooms;
  StagePassage _arrival;

  SplitMix64 _random;  // not restarted between attempts
  LayoutTree _tree;
  SpecialRooms _specials;
  std::deque<BlockTemplate> _templates;  // the lists below point to them
  BlockTemplates _starts, _walkThroughs, _deadEnds, _ends, _exits;
  std::vector<int> _placedOfRoom;

  // Of the current attempt:
  const BlockTemplate* _end = nullptr;
  Facing _endParentFacing = Facing::PosZ;
  int _budget = 0;
  int _grown = 0;  // start and walk-through blocks, as the limit counts them
  bool _spread = false, _avoidPrevious = false;
};
}  // namespace

LayoutResult LayoutGenerator::Generate(const GenerationRules& rules, const IBlockCatalog& catalog, uint64_t stageSeed,
                                       const std::optional<RoomNames>& previousRooms, StagePassage arrival) {
  return LayoutBuilder(rules, catalog, stageSeed, previousRooms, arrival).Build();
}
