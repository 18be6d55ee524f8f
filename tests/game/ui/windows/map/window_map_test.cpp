// What the scenarios of the map can't reach: a world without an anchor, pins that vanish, a full map, the painter.
#include "game/ui/windows/map/window_map.hpp"

#include "engine/render/rendering.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/hit_test.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/map/drawing/map_picture.hpp"
#include "game/ui/windows/map/drawing/map_survey.hpp"
#include "game/ui/windows/map/drawing/world_map.hpp"
#include "game/ui/windows/map/layers/map_fog.hpp"
#include "game/ui/windows/map/layers/map_region_layer.hpp"
#include "game/ui/windows/map/map_indicators_anchor.hpp"
#include "game/ui/windows/map/pins/map_pin_board.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
// A pin that tests can move or destroy at will. AreaCount gives 3 even without a radius, so a test
// can see that the number is shown only for a pin that has an area.
struct CampPin : Entity, IMapIndicator {
  Vec3 Position{0, 0, 200};
  std::optional<float> Radius;
  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Quest; }
  Task<Ptr<Sprite>> IconProvider() override { return AssetRef<Sprite>("icon-star").LoadSafe(); }
  Vec3 WorldPosition() const override { return Position; }
  bool IsDynamic() const override { return true; }
  std::optional<float> AreaRadius() const override { return Radius; }
  std::optional<int> AreaCount() const override { return 3; }
};

class WindowMapTest : public KitTest {
 protected:
  void SetUp() override {
    KitTest::SetUp();
    Anchor = &Create("anchor");
    Anchor->Tf().SetPosition({17, 3, -40});  // an odd place: pins must lie on the land wherever the anchor is
    Anchor->Add<MapIndicatorsAnchor>();
  }
  Ref<SceneObject> Anchor;
};

// ElementsAre demands exactly one error, so a map that complains once per pin or per frame fails
// here as well.
TEST_F(WindowMapTest, WithoutAnAnchorItSaysSoAndStaysEmpty) {
  Anchor->Destroy();
  Step();
  CampPin pin;
  MapPins::Add(&pin);
  Open(WindowOf<Window_Map>);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no MapIndicatorsAnchor")));
  // A click on the empty map must not start a note either, hence MapNote in the check below.
  Ui.Click(Vec2{1000, 500});
  EXPECT_FALSE(Ui.Has("CampPin") || Ui.Has("loading") || Ui.Has("MapNote"));
}

TEST_F(WindowMapTest, PinsFollowShowTheirAreaAndMayDieBeforeTheirTurn) {
  std::vector<std::unique_ptr<CampPin>> pins(12);
  // MapPins gets a bare pointer while the vector keeps the ownership. The pins live on the heap,
  // so their addresses stay the same when the vector is resized.
  for (auto& pin : pins) MapPins::Add((pin = std::make_unique<CampPin>()).get());
  pins[0]->Radius = 10;
  const auto map = Finish(WindowManager::CreateWindowAsync(WindowOf<Window_Map>));
  map->Open();
  // Destroys pins 9, 10 and 11 after the map was opened but before a frame has run. The map must
  // leave them out without touching the freed objects.
  pins.resize(9);
  Step(Animation);
  EXPECT_TRUE(Ui.Has("CampPin[8]"));
  EXPECT_FALSE(Ui.Has("CampPin[9]"));
  EXPECT_EQ(Ui.Read("CampPin[0]"), "3");
  EXPECT_EQ(Ui.Read("CampPin[1]"), "");

  // Both pins start at the same spot and the circle has a radius of 10. Moving the second pin by
  // 10 along X must therefore put its centre on the right edge of the circle, whatever the scale
  // of the map is.
  const Rect circle = Ui.RectOf("CampPin[0]/range");
  pins[1]->Position.X += 10;
  Step();
  EXPECT_NEAR(Ui.RectOf("CampPin[1]").Center().X, circle.Max.X, 0.1);
}

TEST_F(WindowMapTest, TheCacheMayBeClearedAndTheWindowGoWhileTheFogIsRevealed) {
  Window_Map::Saved().FogOfWarV3.AddCellPosition({0, 67});
  const auto first = Finish(WindowManager::CreateWindowAsync(WindowOf<Window_Map>));
  first->Open();
  // No frame passes between opening, clearing and destroying, so the work on the fog meets a cache
  // and a window that are already gone. The second window then has to build everything anew.
  Window_Map::ClearCache();
  first->Object().Destroy();
  Step();

  const auto map = Open(WindowOf<Window_Map>);
  // With the map centred on the revealed spot, the middle of the screen is open, while a point 440
  // pixels to the right is still under the fog.
  Finish(map->Recenter({0, 0, 201}));
  EXPECT_EQ(HitTest({960, 540}).Object->Name, "viewport");
  EXPECT_EQ(HitTest({1400, 540}).Object->Name, "fog");
}

TEST_F(WindowMapTest, EarlierSessionsAreFadedUntilTheSettingIsSwitchedOff) {
  Open(WindowOf<Window_Map>);
  // Reads the global property anew at each call, because switching the setting replaces the
  // texture. Afterwards it is a single pixel of value 0 instead of a render target.
  const auto mask = [] { return Render::Globals().Get<Ptr<Texture>>(MapFog::SessionFogProperty).value(); };
  EXPECT_TRUE(mask()->IsTarget());
  Facade::Storage->SharedStorage->Settings.MapFadeEarlierSessions = false;
  EXPECT_THAT(mask()->Pixels(), testing::ElementsAre(0));
}

TEST_F(WindowMapTest, ASmallRegionHidesTheLargerOneRoundItUntilItIsFound) {
  constexpr Vec3 Grove{-30, 0, 20}, Sanctum{24, 0, 27};
  const auto nameAt = [](Window_Map& map, Vec3 at) {
    // A place without a found region gives an empty name here, so both outcomes can be compared as
    // text.
    return map.Regions().FoundRegionNameAt(at).value_or(LocString()).Resolve();
  };
  Window_Map::Saved().FogOfWarV3.AddCellPosition(FogOfWarV3::WorldToCellPosition(Grove));
  auto map = Open(WindowOf<Window_Map>);
  EXPECT_EQ(nameAt(*map, Grove), "The Cape");
  // The Cape is already known, but the undiscovered sanctum must not be passed off as part of it.
  EXPECT_EQ(nameAt(*map, Sanctum), "");
  map->Close();
  Step(Animation);

  // This writes the saved text directly, past AddCellPosition, so what was decoded from the old
  // text has to be dropped by ClearCache.
  Window_Map::Saved().FogOfWarV3.RectsArrayJson = "8_9_9_10";
  Window_Map::Saved().FogOfWarV3.ClearCache();
  map = Open(WindowOf<Window_Map>);
  EXPECT_EQ(nameAt(*map, Sanctum), "Outer Sanctum");
}

TEST_F(WindowMapTest, The51stNoteIsRefusedButOneOfTheFiftyCanBeChanged) {
  for (int i = 0; i < 50; ++i) {
    MapNote& note = Window_Map::Saved().MapNotes.Create();
    // The notes lie 30 apart, from 200 to 1670, so they don't cover each other on the map.
    note.Z = 200 + 30 * float(i);
    note.Template1 = "Template-Here";
    note.Word1 = "Word-Item-Fleece";
  }
  Open(WindowOf<Window_Map>);
  // Waits after each click, since the next path may belong to something that the click has just
  // opened.
  const auto click = [&](std::initializer_list<std::string_view> paths) {
    for (std::string_view path : paths) {
      Ui.Click(path);
      Step(Animation);
    }
  };
  click({"NoteIndicator"});
  EXPECT_EQ(Ui.Read("infoTitle"), "Here: …");
  click({"infoAction", "Word-World-Lift", "place"});
  EXPECT_EQ(Ui.Read("infoTitle"), "Here: a lift");

  for (int taps = 0; taps < 2; ++taps) {
    Ui.Click(Vec2{500, 300});
    Step(Animation);
  }
  // The note can be composed as usual. It is refused at the last step, with a hint, and the count
  // stays at 50.
  click({"Template-Find", "Word-World-Lift", "place"});
  EXPECT_THAT(Ui.Read("hint"), testing::HasSubstr("room for 50 notes"));
  EXPECT_EQ(Window_Map::Saved().MapNotes.Count(), 50);
}

TEST_F(WindowMapTest, TheFingerThatStaysAfterAPinchGoesOnPanning) {
  const auto map = Open(WindowOf<Window_Map>);
  const auto finger = [&](int id, FingerPhase phase, Vec2 at) {
    Ui.QueueFinger(id, phase, at);
    Step(2 * Frame);
  };
  finger(0, FingerPhase::Down, {800, 500});
  finger(1, FingerPhase::Down, {1200, 500});
  // The fingers are 400 pixels apart at first, then 350, and the last move halves that to 175.
  finger(0, FingerPhase::Moved, {850, 500});
  finger(2, FingerPhase::Down, {1000, 800});  // a third finger neither joins the pinch nor ends it
  finger(2, FingerPhase::Up, {1000, 800});
  finger(0, FingerPhase::Moved, {1025, 500});
  EXPECT_NEAR(map->Content().LocalScale().X, 1, 0.001);

  finger(1, FingerPhase::Up, {1200, 500});
  // The point of the land under the remaining finger. Panning has to keep it there, so the same
  // point is expected under the finger's next position.
  const Vec3 held = map->ScreenToWorld({1025, 500});
  finger(0, FingerPhase::Moved, {700, 650});
  EXPECT_NEAR(Distance(map->ScreenToWorld({700, 650}), held), 0, 0.01);
  finger(0, FingerPhase::Up, {700, 650});
  // Lifting the finger after the pan must not count as a tap that opens or closes a window.
  EXPECT_EQ(Topmost(), "Window-Map");
}

TEST_F(WindowMapTest, PicturesShowTheLandWhereItIsAndMeetWithoutASeam) {
  const auto survey = Finish(Load<WorldMap>("WorldMap")->Survey());
  // At 6 pixels per unit, the 32 by 64 units become 192 by 384 pixels, and the northern strip
  // becomes 192 by 96.
  const MapPicture whole = PaintMap(*survey, {{-48, -80}, {-16, -16}}, 6),
                   north = PaintMap(*survey, {{-48, -32}, {-16, -16}}, 6);
  // Turns a place in the world into a pixel of the larger picture: (-30, -75) becomes (108, 30).
  // The checks take more Z than X in a colour as water.
  const auto paintAt = [&](float x, float z) { return whole.At(int((x + 48) * 6), int((z + 80) * 6)); };
  EXPECT_GT(paintAt(-30, -75).Z, paintAt(-30, -75).X);  // the sea south of the cape
  EXPECT_LT(paintAt(-30, -36).Z, paintAt(-30, -36).X);
  const Vec3 ravine = PaintMap(*survey, {{-97, 165}, {-95, 167}}, 6).At(6, 6);
  EXPECT_LT(ravine.Z, ravine.X);  // lies below the level of the sea, but is dry

  // Rows run from south to north, so the last ones of the larger picture cover the same land as
  // the strip and should hold nearly the same values.
  const auto same = std::span(whole.Pixels).last(north.Pixels.size());
  int different = 0;
  for (size_t i = 0; i < same.size(); ++i) different += std::abs(same[i] - north.Pixels[i]) > 4;
  EXPECT_LT(different, 100);  // a few pixels on the edges of triangles are rounded the other way
}
}  // namespace
