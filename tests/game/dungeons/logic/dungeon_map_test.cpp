#include "game/dungeons/logic/map/map_blocks.hpp"
#include "game/dungeons/logic/map/map_markers.hpp"
#include "game/dungeons/logic/map/map_memory.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

const Guid Hall = *Guid::Parse("6f0c1d5e-03ab-4c21-9b7d-0123456789ef"), Cellar = Guid::FromText("cellar");

// Stands for the save, which outlives the stores that write to it.
struct Saved {
  std::string Layout;
  std::set<std::string, std::less<>> Seen;
};
using Save = std::map<Guid, Saved>;

class Store final : public IMapMemoryStore {
 public:
  explicit Store(Save& save) : _save(save) {}
  std::optional<std::string> LayoutOf(const Guid& block) const override {
    auto found = _save.find(block);
    return found == _save.end() ? std::nullopt : std::optional(found->second.Layout);
  }
  void Reset(const Guid& block, std::string_view layout) override { _save[block] = {std::string(layout), {}}; }
  bool IsSeen(const Guid& block, std::string_view key) const override { return _save[block].Seen.contains(key); }
  void MarkSeen(const Guid& block, std::string_view key) override { _save[block].Seen.emplace(key); }

 private:
  Save& _save;
};

}  // namespace

TEST(MapMemory, RemembersAcrossAttemptsUntilTheLayoutChanges) {
  Save save;
  MapMemory memory;
  EXPECT_FALSE(memory.Notice(Hall, "key"));
  auto begin = [&](const char* layout) { memory.Begin(std::make_unique<Store>(save), layout); };

  begin("monday");
  EXPECT_TRUE(memory.Notice(Hall, "key"));
  EXPECT_FALSE(memory.Notice(Hall, "key"));
  EXPECT_TRUE(memory.Notice(Hall, "relic"));
  EXPECT_FALSE(memory.Notice(Hall, ""));
  EXPECT_FALSE(memory.Notice(Guid(), "key"));
  EXPECT_EQ(memory.Look(Hall, "key", false), MapMarkerLook::Current);
  EXPECT_EQ(memory.Look(Hall, "key", true), MapMarkerLook::Hidden);
  EXPECT_EQ(memory.Look(Cellar, "key", false), MapMarkerLook::Hidden);
  memory.End();
  EXPECT_FALSE(memory.SeenThisAttempt(Hall, "key"));
  EXPECT_EQ(memory.Look(Hall, "key", false), MapMarkerLook::Current);

  begin("monday");
  EXPECT_EQ(memory.Look(Hall, "key", false), MapMarkerLook::Remembered);
  EXPECT_TRUE(memory.Notice(Hall, "key"));
  EXPECT_TRUE(memory.SeenBefore(Hall, "relic"));

  begin("tuesday");
  EXPECT_EQ(memory.Look(Hall, "key", false), MapMarkerLook::Hidden);
  EXPECT_TRUE(memory.Notice(Hall, "key"));
  EXPECT_TRUE(memory.SeenBefore(Hall, "key"));
  EXPECT_FALSE(memory.SeenBefore(Hall, "relic")) << "the block's markers of another layout are forgotten";

  memory.Forget();
  EXPECT_FALSE(memory.HasPlan());
  EXPECT_EQ(memory.Look(Hall, "key", false), MapMarkerLook::Hidden);
  memory.Begin(nullptr, "");
  EXPECT_FALSE(memory.InAttempt());
}

TEST(MapMemory, NoticesWhatARevealUncovers) {
  Save save;
  MapMemory memory;
  memory.Begin(std::make_unique<Store>(save), MapMemory::LayoutKey(255));
  std::vector<MapMarker> markers{{.Spot = {0, Hall, "a"}}, {.Spot = {0, Hall, "b"}}, {.Spot = {1, Cellar, "a"}}};
  memory.Notice(Hall, "b");
  EXPECT_EQ(memory.NoticeAll(markers, [](const Guid& block) { return block == Hall; }), 1);
  EXPECT_EQ(save[Hall].Layout, "00000000000000ff");
  EXPECT_EQ(MapMemory::IdOf(Hall, "a"), "6f0c1d5e03ab4c219b7d0123456789ef:a");
}

TEST(MapMarkers, AreCollectedFromTheStagePlan) {
  BlockMetadata hall{
      .HasExitDoor = true,
      .ExitDoorPosition = {1, 0, 0},
      .Doors = {{MapDoorKind::Boss, {2, 0, 0}}, {MapDoorKind::PreExit, {3, 0, 0}}, {MapDoorKind::Boss, {4, 0, 0}}},
      .Chests = {{.Guid = "chest", .LocalPosition = {9, 9, 9}, .PickupPosition = {5, 0, 0}}},
      .PickupSlots = {{.Guid = "slot", .LocalPosition = {6, 0, 0}}},
      .InscriptionSlots = {{.Guid = "slot", .LocalPosition = {7, 0, 0}}}};
  BlockMetadata cellar{.Doors = {{MapDoorKind::Boss, {8, 0, 0}}}};
  auto layout = std::make_shared<Layout>();
  layout->Blocks = {{.Index = 0, .Block = &hall, .Guid = Hall}, {.Index = 1, .Block = &cellar, .Guid = Cellar}};
  layout->ExitIndex = 0;
  StagePlan plan;
  EXPECT_TRUE(MapMarkers::Collect(plan, false).empty());
  plan.Generation.Layout = layout;
  plan.Keys = {{0, Hall, "chest"}, {0, Hall, "no such chest"}, {0, Guid::FromText("no such block"), "chest"}};
  plan.Fragments = {{1, Hall, "chest"}};  // found by the block's GUID, though the index is wrong
  plan.Relics = plan.Shrines = plan.Inscriptions = {{0, Hall, "slot"}};

  auto collect = [&](bool endTrialDone) {
    std::vector<std::string> found;
    for (const MapMarker& marker : MapMarkers::Collect(plan, endTrialDone))
      found.push_back(fmt::format("{} {} {}", int(marker.Kind), marker.Key(), marker.LocalPosition.X));
    return found;
  };
  EXPECT_THAT(collect(false), ElementsAre("0 exit-door 1", "8 boss-door-0 2", "7 pre-exit-door-0 3", "8 boss-door-1 4",
                                          "8 boss-door-0 8", "1 chest 5", "2 chest 5", "3 slot 6", "5 slot 7"));
  EXPECT_THAT(collect(true), ElementsAre("0 exit-door 1", "8 boss-door-0 2", "7 pre-exit-door-0 3", "8 boss-door-1 4",
                                         "8 boss-door-0 8", "3 slot 6", "5 slot 7"));
}

TEST(MapMarkers, ShowASecretRoomWhileItHasChests) {
  using enum MapMarkerLook;
  for (auto [found, entered, running, opened, look] : {std::tuple{true, true, true, 0, Current},
                                                       {true, false, true, 1, Remembered},
                                                       {true, false, false, 1, Current},
                                                       {true, true, true, 2, Hidden},
                                                       {false, true, true, 0, Hidden}})
    EXPECT_EQ(MapMarkers::SecretRoom(found, entered, running, 2, opened), look);
  EXPECT_EQ(MapMarkers::SecretRoom(true, true, true, 0, 0), Hidden);
}

TEST(MapBlocks, ShowWhatIsRevealed) {
  EXPECT_EQ(MapBlockStates::Of(true, false, true), MapBlockState::Known);
  EXPECT_EQ(MapBlockStates::Of(true, false, false), MapBlockState::Visited);
  EXPECT_EQ(MapBlockStates::Of(false, true, true), MapBlockState::Hidden);
  EXPECT_EQ(MapBlockStates::OfCap(false, false, true, true, true), MapBlockState::Visited);
  EXPECT_FALSE(MapBlockStates::DrawsCollider(false, true, true));
  EXPECT_TRUE(MapBlockStates::DrawsCollider(true, true, false));

  EXPECT_TRUE(MapSight::Sees(true, 6, -4, 8));
  EXPECT_FALSE(MapSight::Sees(true, 6, 4.01, 8));
  EXPECT_FALSE(MapSight::Sees(true, 6, 0, 8.01));
  EXPECT_FALSE(MapSight::Sees(false, 0, 0, 0));

  RunVisitedBlocks visited;
  EXPECT_TRUE(visited.Enter(Hall) && visited.Enter(Cellar));
  EXPECT_FALSE(visited.Enter(Hall) || visited.Enter(Guid()));
  EXPECT_THAT(visited.InOrder(), ElementsAre(Hall, Cellar));
  visited.Clear();
  EXPECT_FALSE(visited.Contains(Hall));
}
