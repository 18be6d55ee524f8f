// What the map of a stage shows and remembers, and that it may be closed at any moment of its drawing.
#include "game/dungeons/map/dungeon_map_memory.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_camera.hpp"
#include "game/ui/windows/dungeons/map/revealed_blocks.hpp"
#include "game/ui/windows/dungeons/map/window_dungeon_map.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
using testing::ElementsAre;

// Gives the hero's room a made-up description with three boss doors, so that a test can tell by
// the number of markers how many were noticed.
class DungeonMapMemoryTest : public DungeonHeroTest {
 protected:
  void SetUp() override {
    DungeonHeroTest::SetUp();
    // The services get their plans from Played, so a stage has just the layout that Attempt gives
    // it.
    DungeonServices::Plans = &Played;
    Room = &PlaceBlock();
    // Measured from the room's origin, Near is about 10.6 m away in a straight line, which is
    // farther than Far with 10.2 m. One limit for the whole distance could not pick Near alone, so
    // height and distance along the ground have to be judged apart.
    constexpr Int3 Near{0, 3900, 9900}, Far{0, 0, 10200}, High{0, 4300, 0};  // in millimetres
    for (const Int3 at : {Near, Far, High}) Metadata.Doors.push_back({.Kind = MapDoorKind::Boss, .Position = at});
  }
  // Starts a new run on a stage with one block, which is Room by its guid. The plan has to be
  // entered before the runs change, because the new run looks up what it remembers by the layout
  // it finds.
  void Attempt(uint64_t layoutHash) {
    auto layout = std::make_shared<Layout>();
    layout->Hash = layoutHash;
    layout->Blocks = {{.Index = 0, .Block = &Metadata, .Guid = Room->Guid}};
    StagePlan plan{.Key = {1, 1}};
    plan.Generation.Layout = layout;
    Played.Enter(std::move(plan));
    EndRun();
    StartRun();
  }
  static std::vector<MapMarkerLook> Looks() {
    std::vector<MapMarkerLook> looks;
    for (const auto& view : DungeonMapMemory::Collect()) looks.push_back(view.Look);
    return looks;
  }

  // Layouts made by Attempt point to this without owning it, so it has to outlive their use.
  BlockMetadata Metadata;
  PlayedStage Played;
  Ref<DungeonBlock> Room;
};

TEST_F(DungeonMapMemoryTest, TheHeroNoticesWhatIsNearInARoomThatHeHasEntered) {
  EXPECT_TRUE(Looks().empty());  // the stage has no plan yet
  Attempt(1);
  EXPECT_TRUE(Looks().empty());
  DungeonRunEvents::BlockEntered(*Room);
  // Noticing happens while frames pass and not within the event, hence the wait.
  Step(0.3);
  EXPECT_THAT(Looks(), ElementsAre(MapMarkerLook::Current));

  EndRun();
  // The end of a run does not age the markers. They turn from Current to Remembered when the next
  // run starts.
  EXPECT_THAT(Looks(), ElementsAre(MapMarkerLook::Current));
  StartRun();
  EXPECT_THAT(Looks(), ElementsAre(MapMarkerLook::Remembered));

  // The filter accepts each guid, so the two doors that were out of reach are added to the one
  // already noticed.
  DungeonMapMemory::NoticeBlocks([](const Guid&) { return true; });  // as if the hero were told what all rooms contain
  EXPECT_EQ(Looks().size(), 3u);
  Attempt(2);
  EXPECT_TRUE(Looks().empty());  // the stage has another layout now
}

// Places rooms under fixed guids and reads the states in which the map would show them.
class DungeonMapWindowTest : public DungeonTestOf<KitTest> {
 protected:
  DungeonBlock& Add(std::string_view guid, Vec3 position) const {
    DungeonBlock& block = PlaceRoom("Crypt-Niche", position);
    block.Guid = Guid::Parse(guid).value();
    return block;
  }
  static std::vector<MapBlockState> States() {
    std::vector<MapBlockState> states;
    for (const auto& shown : RevealedBlocks()) states.push_back(shown.State);
    return states;
  }
};

TEST_F(DungeonMapWindowTest, ShowsWhatWasEnteredAndDimlyWhatIsOnlyKnown) {
  DungeonBlock& hall = Add("b10c0000-0000-4000-8000-000000000001", {});
  DungeonBlock& cap = Add("b10c0000-0000-4000-8000-000000000002", {20, 0, 0});
  cap.IsCap = true;
  // The cap is neither revealed nor entered by itself and takes its state from the hall, its
  // parent. The third room is left untouched and must not appear in any of the lists.
  hall.ChildBlocks = {&cap};
  Add("b10c0000-0000-4000-8000-000000000003", {40, 0, 0});
  EXPECT_TRUE(States().empty());

  hall.Cache().IsRevealed = true;
  EXPECT_THAT(States(), ElementsAre(MapBlockState::Known, MapBlockState::Known));  // a cap is shown with its room
  DungeonRunEvents::BlockEntered(hall);
  EXPECT_THAT(States(), ElementsAre(MapBlockState::Visited, MapBlockState::Visited));
  EndRun();
  EXPECT_THAT(States(), ElementsAre(MapBlockState::Visited, MapBlockState::Visited));
}

TEST_F(DungeonMapWindowTest, LooksDownOnTheWholeStage) {
  // The eye stands 9 m above the centre of the box. The far plane of 18 is twice that, so the view
  // reaches as far below the centre as the eye is above it, and the orthographic size of 15 is
  // half of the depth of 30.
  const DungeonMapCamera camera(Bounds::Around({10, 0, 20}, {60, 8, 30}), nullptr);
  const Camera& eye = camera.Eye();
  EXPECT_EQ(eye.Tf().Position(), (Vec3{10, 9, 20}));
  EXPECT_EQ(eye.FarPlane, 18);
  EXPECT_EQ(eye.OrthographicSize, 15);
  EXPECT_NEAR(eye.Tf().Forward().Y, -1, 1e-5);
  // With +Z pointing up in the picture, the map is not turned against the world.
  EXPECT_NEAR(eye.Tf().Up().Z, 1, 1e-5);
}

TEST_F(DungeonMapWindowTest, MayGoInAnyFrameOfItsDrawing) {
  Add("b10c0000-0000-4000-8000-000000000001", {}).Cache().IsRevealed = true;
  // The window is destroyed after 0 to 8 frames, so that each early step of the drawing is broken
  // off once.
  for (int frames = 0; frames < 9; ++frames) {
    const auto map = Finish(WindowManager::OpenWindowAsync(WindowOf<Window_DungeonMap>));
    for (int i = 0; i < frames; ++i) Step();
    map->Object().Destroy();
    Step();
    Step();
    // The camera would be a root of the scene and not a child of the window, so destroying the
    // window does not take it along by itself.
    for (const auto& root : Scenes::Active().Roots()) EXPECT_NE(root->Name, "DungeonMapCamera") << frames;
  }
  // After nine broken-off drawings, a window that is left alone must still get to the end of its
  // loading.
  Open(WindowOf<Window_DungeonMap>);
  EXPECT_FALSE(Ui.Has("loading"));
}
}  // namespace
