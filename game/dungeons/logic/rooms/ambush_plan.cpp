/*
 * Rolls the two kinds of statue room. Each plan takes all its numbers from one stream made from
 * the block's GUID and a key, so adding, dropping or moving a draw changes every later one.
 * AmbushPlan draws the statues' offsets first and then its waves, enemy by enemy.
 */
#include "game/dungeons/logic/rooms/ambush_plan.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace {
int StartOffset(SplitMix64& stream) {
  return AmbushPlan::StartOffsets[size_t(stream.NextInt(int(AmbushPlan::StartOffsets.size())))];
}
}  // namespace

AmbushSpawn AmbushSpawn::Roll(SplitMix64& stream, int portal) {
  AmbushSpawn spawn{.Portal = portal};
  spawn.Slot = AmbushPlan::SlotOf(stream.NextDouble());
  spawn.PickUnit = stream.NextDouble();
  spawn.LevelUnit = stream.NextDouble();
  return spawn;
}

AmbushPlan AmbushPlan::Roll(const Guid& blockGuid, std::string_view key, int floor) {
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, key, "ambush");
  AmbushPlan plan;
  for (int& offset : plan._statueOffsets) offset = ::StartOffset(stream);
  // Floor 4 gets 2 waves of 3 enemies, floor 5 gets 3 waves of 3, and floor 7 gets 3 waves of 4.
  plan._waves.resize(size_t(WavesFor(floor)));
  for (AmbushWave& wave : plan._waves) {
    // The first three enemies get a portal each; a fourth comes out of any.
    std::vector<int> portals = stream.OrderBy(std::array{0, 1, 2});
    for (int i = 0; i < WaveSizeFor(floor); ++i)
      wave.push_back(AmbushSpawn::Roll(stream, i < 3 ? portals[size_t(i)] : stream.NextInt(3)));
  }
  return plan;
}

GalleryPlan GalleryPlan::Roll(const Guid& blockGuid, std::string_view key) {
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, key, "statue-gallery");
  GalleryPlan plan;
  plan._key = stream.NextInt(3);
  // The leading colons are needed, as the member StartOffset hides the free function.
  for (int& offset : plan._startOffsets) offset = ::StartOffset(stream);
  return plan;
}
