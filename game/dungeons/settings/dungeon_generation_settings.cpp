/*
 * Widens the room lists once they are loaded and hands them on as plain rules for the layout.
 * OnLoaded adds each room's turned copies to the lists in place, so HasBlocks, AllBlocks and
 * ToRules must come after it to see them. ToRules then replaces the block references with prefab
 * guids and copies the limits beside them. Special rooms stay grouped throughout, since each group
 * shares one chance.
 */
#include "game/dungeons/settings/dungeon_generation_settings.hpp"

#include "engine/assets/assets.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"

REGISTER_TYPE(DungeonGenerationSettings);

namespace {
bool HasAny(const DungeonGenerationSettings::Blocks& blocks) {
  return std::ranges::any_of(blocks, [](auto& block) { return bool(block); });
}

// Missing blocks give empty strings, for which the layout fails with MissingBlockMetadata.
std::vector<std::string> GuidsOf(const DungeonGenerationSettings::Blocks& blocks) {
  std::vector<std::string> guids;
  for (const Ref<DungeonBlock>& block : blocks) {
    auto metadata = block ? block->Find<DungeonBlockMetadata>() : nullptr;
    guids.push_back(metadata ? metadata->PrefabGuid() : std::string());
  }
  return guids;
}

// Asks Assets::Find first, so that a number without an asset gives null, which ends the search in
// AddCopies. Loading blocks until the template is there.
Ref<DungeonBlock> CopyOf(const DungeonBlock& room, int number) {
  const std::string name = fmt::format("{}-{}", room.Object().Name, number);
  return Assets::Find(name) ? Assets::Load<Template>(name).WaitNow()->Get<DungeonBlock>() : nullptr;
}

// Puts copies right behind their room: [A, B] with A-2 and A-3 becomes [A, A-2, A-3, B]. Counting
// starts at 2 and stops at the first gap, so a copy numbered 4 isn't found when 3 is missing. A
// copy that the file already lists isn't added twice.
void AddCopies(DungeonGenerationSettings::Blocks& blocks) {
  // Goes through a copy of the list, because inserting into `blocks` would invalidate the loop's
  // iterators. For the same reason `after` is taken anew from each insert.
  for (const Ref<DungeonBlock>& room : DungeonGenerationSettings::Blocks(blocks)) {
    if (!room) continue;
    auto after = std::ranges::find(blocks, room);
    for (int number = 2; const auto copy = CopyOf(*room, number); ++number)
      if (std::ranges::find(blocks, copy) == blocks.end()) after = blocks.insert(after + 1, copy);
  }
}
}  // namespace

void DungeonGenerationSettings::OnLoaded() {
  for (Blocks* list : {&_startBlocks, &_endBlocks, &_exitBlocks, &_blocks, &_deadEndBlocks}) AddCopies(*list);
  // Copies join the group of their room, so its single chance covers them all, however many ways
  // it is turned.
  for (SpecialRoom& room : _specialRooms) AddCopies(room.Copies);
}

void DungeonGenerationSettings::SpecialRoom::Describe(Fields& f) {
  f("copies", Copies);
  f("chance", Chance);
}

bool DungeonGenerationSettings::HasBlocks() const {
  return HasAny(_startBlocks) && HasAny(_endBlocks) && HasAny(_exitBlocks);
}

// Leaves out null entries, but a block that stands in two lists comes twice.
DungeonGenerationSettings::Blocks DungeonGenerationSettings::AllBlocks() const {
  Blocks all;
  auto add = [&](const Blocks& blocks) {
    std::ranges::copy_if(blocks, std::back_inserter(all), [](auto& block) { return bool(block); });
  };
  for (const Blocks* list : {&_startBlocks, &_blocks, &_deadEndBlocks, &_endBlocks, &_exitBlocks}) add(*list);
  for (const SpecialRoom& room : _specialRooms) add(room.Copies);
  return all;
}

// Null blocks aren't dropped here, unlike in AllBlocks: they become empty guids, which make the
// layout fail instead of silently narrowing the choice. An attempt cap of 0 or less is replaced by
// the default of 200.
GenerationRules DungeonGenerationSettings::ToRules(StageKey key) const {
  GenerationRules rules{
      .Stage = key,
      .StartBlocks = GuidsOf(_startBlocks),
      .WalkThroughBlocks = GuidsOf(_blocks),
      .DeadEndBlocks = GuidsOf(_deadEndBlocks),
      .EndBlocks = GuidsOf(_endBlocks),
      .ExitBlocks = GuidsOf(_exitBlocks),
      .PathLength = _pathBlocksLength,
      .MinBlocks = _minDungeonBlocksCount,
      .MaxBlocks = _maxDungeonBlocksCount,
      .Keys = _keys,
      .Fragments = _fragments,
      .AttemptCap = _attemptCap > 0 ? _attemptCap : DefaultAttemptCap,
      .OverlapToleranceMm = _overlapToleranceMm,
      .NoStacking = _noStacking,
      .MaxDeadEndRepeats = _maxDeadEndRepeats,
      .SpreadWalkThroughs = _spreadWalkThroughs,
  };
  for (const SpecialRoom& room : _specialRooms) rules.SpecialRooms.emplace_back(GuidsOf(room.Copies), room.Chance);
  return rules;
}

void DungeonGenerationSettings::Describe(Fields& f) {
  f("startBlocks", _startBlocks);
  f("endBlocks", _endBlocks);
  f("exitBlocks", _exitBlocks);
  f("blocks", _blocks);
  f("deadEndBlocks", _deadEndBlocks);
  f("specialRooms", _specialRooms);
  f("pathBlocksLength", _pathBlocksLength);
  f("minDungeonBlocksCount", _minDungeonBlocksCount);
  f("maxDungeonBlocksCount", _maxDungeonBlocksCount);
  f("attemptCap", _attemptCap);
  f("overlapToleranceMm", _overlapToleranceMm);
  f("noStacking", _noStacking);
  f("maxDeadEndRepeats", _maxDeadEndRepeats);
  f("spreadWalkThroughs", _spreadWalkThroughs);
  f("keys", _keys);
  f("fragments", _fragments);
}
