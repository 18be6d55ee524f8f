#include "engine/data/data_reader.hpp"
#include "engine/input/input.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/animation/fade_animation.hpp"
#include "game/ui/kit/assets/addressed_assets_image.hpp"
#include "game/ui/kit/graphics/polygon_mesh.hpp"
#include "game/ui/kit/graphics/ui_freeform_polygon.hpp"
#include "game/ui/kit/graphics/ui_spline_text.hpp"
#include "game/ui/kit/overlays/dim_overlay.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"
#include "game/ui/kit/widgets/click_fx.hpp"
#include "game/ui/kit/widgets/lock_button_timer.hpp"
#include "game/ui/kit/widgets/multi_toggle.hpp"
#include "game/ui/kit/widgets/safe_area.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/kit/widgets/ui_korvane_movement_joystick.hpp"
#include "game/ui/kit/widgets/ui_scroll_arrows.hpp"
#include "game/ui/kit/widgets/ui_timer.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "tests/game/ui/kit/canvas_test.hpp"

class Window_Inventory;
class Window_QuickMenu;
class Window_QuickMenuWaiting;

namespace {
using Widgets = AssembledCanvasTest;

struct Inbox : Component, IAlertSource {
  int Unread = 0;
  int Count() const override { return Unread; }
};

struct GameClock : Component, IDateTimeProvider {
  DateTime Now() const override { return UtcNow(); }
  DateTime UtcNow() const override { return DateTime(2030, 1, 1).AddSeconds(Time::Now(Clock::Unscaled)); }
};
}  // namespace

TEST_F(Widgets, LabelsFollowTheLanguageWithTheirWordsSideAndFont) {
  UiText& bound = *Node<UiText>("bound").Find<UiText>();
  UiText& number = *Node<UiText>("number").Find<UiText>();
  bound.SetStyle("title");
  Put<UILocalizedLabel>(bound.Object(), R"({"key": "Master/yes"})");
  Put<UILocalizedLabel>(number.Object(), R"({"ignoreRtl": true})").SetText("12");
  Wake();
  auto look = [](UiText& text) {
    return fmt::format("{} {} {}", text.Text(), int(text.Align()), text.UsedFont()->AssetName());
  };

  Localisation::Select(*Localisation::Find("ar"));
  EXPECT_EQ(look(bound), "نعم 4 Arabic");
  EXPECT_EQ(look(number), "12 1 Arabic");
  Localisation::Select(*Localisation::Find("en"));
  EXPECT_EQ(look(bound), "Yes 1 Title");
}

TEST_F(Widgets, TheStickFollowsOneFingerAsItsModeSays) {
  SceneObject& zone = Clone(Load<Template>("MoveStick")->Root(), Place::Under(Root->Tf()));
  Wake();
  auto& stick = *zone.Find<UIKorvaneMovementJoystick>();
  const Transform& base = *zone.Tf().FindChild("background");
  InputDevice& screen = Input::Connect({.Kind = DeviceKind::Touchscreen});
  auto touch = [&](int finger, FingerPhase phase, Vec2 at) {
    Input::QueueFinger(screen, finger, phase, at);
    Step(2 * Frame);
  };
  MobileUI& layout = SharedSave().Settings.MobileUI;

  struct Case {
    MoveStickModes Mode;
    float AtTouch, BaseAfterDrag;  // the base's own place is 240, and its radius is 120
  };
  for (auto [mode, atTouch, baseAfterDrag] : {Case{MoveStickModes::MoveStickFixed, 0.5f, 240},
                                              {MoveStickModes::MoveStickFloating, 0, 300},
                                              {MoveStickModes::MoveStickDynamic, 0, 540}}) {
    layout.MoveStickMode = mode;
    touch(0, FingerPhase::Down, {300, 210});
    EXPECT_NEAR(stick.Value().X, atTouch, 1e-3);
    touch(0, FingerPhase::Moved, {660, 210});
    touch(1, FingerPhase::Down, {100, 100});
    touch(1, FingerPhase::Up, {100, 100});
    EXPECT_NEAR(Input::LastUsed(DeviceKind::Gamepad)->Value(PadControl::LeftStick).X, 1, 1e-3);
    EXPECT_NEAR(base.Position().X, baseAfterDrag, 0.1);
    touch(0, FingerPhase::Up, {660, 210});
    EXPECT_EQ(stick.Value(), Vec2());
  }

  touch(0, FingerPhase::Down, {300, 210});
  touch(0, FingerPhase::Moved, {305, 210});
  EXPECT_EQ(stick.Value(), Vec2());  // in the dead zone
  layout.MoveStick().AnchoredPosition = Vec2Int{-80, 0};
  EXPECT_NEAR(base.Position().X, 300, 0.1);
  touch(0, FingerPhase::Moved, {360, 210});
  stick.SetEnabled(false);
  Step();
  EXPECT_EQ(Input::Value(PadControl::LeftStick), Vec2());
  EXPECT_NEAR(base.Position().X, 160, 0.1);
  touch(0, FingerPhase::Up, {360, 210});
  Input::Disconnect(screen);
}

TEST_F(Widgets, ABadgeCountsForTheSourceAboveIt) {
  SceneObject& button = Node<Inbox>("button");
  Put<UIAlert>(Node<UiText, UILocalizedLabel>("badge", &button), R"({"countLabel": "badge"})");
  Node<UIAlert>("orphan");
  Wake();
  EXPECT_FALSE(Ui.Has("orphan"));
  for (auto [count, shown] : {std::pair{1, "!"}, {7, "7"}, {0, "hidden"}, {2, "2"}}) {
    button.Find<Inbox>()->Unread = count;
    button.Find<Inbox>()->Updated.Raise();
    EXPECT_EQ(Ui.Has("badge") ? Ui.Read("badge") : "hidden", shown);
  }
}

TEST_F(Widgets, TimersCountDown) {
  UiButton& button = *Node<UiButton>("button").Find<UiButton>();
  Put<LockButtonTimer>(Node<UiText, UILocalizedLabel>("lock"), R"({"button": "button", "label": "lock"})");
  Node<UiText>("left");
  Node("over");
  auto& timer =
      Put<UITimer>(Node("timer"), R"({"timerLabel": "left", "timerHolder": "left", "lastChanceHolder": "over"})");
  auto& clock = Root->Add<GameClock>();
  timer.Construct(&clock);
  Wake();

  const Task<bool> first = timer.Initialize(clock.UtcNow() + TimeSpan(1, 2, 3, 4, 900));
  EXPECT_EQ(Ui.Read("left"), "26:03:04");
  const Task<bool> second = timer.Initialize(clock.UtcNow().AddSeconds(5.4));
  Step(5.5);
  EXPECT_EQ(Ui.Read("left") + Ui.Read("lock"), "00:00:000");
  EXPECT_FALSE(first.Result() || button.Interactable() || Ui.Has("over"));
  Step(0.7);
  EXPECT_TRUE(second.Result() && button.Interactable() && Ui.Has("over"));
}

TEST_F(Widgets, AMultiToggleOnlyAsksAndAPressedControlComesBackToItsSize) {
  SceneObject& box = Node<UiImage, UiButton, ClickFx>("box");
  Node("on", &box);
  Node("mixed", &box);
  auto& toggle = Put<MultiToggle>(box, R"({"button": "box", "on": "on", "mixed": "mixed", "state": "Mixed"})");
  std::string heard;
  toggle.WantsOn.Add(&toggle, [&] { heard += "on? "; });
  toggle.WantsOff.Add(&toggle, [&] { heard += "off? "; });
  toggle.StateChanged.Add(&toggle, [&](MultiToggle::StateChangedEventArgs) { heard += "changed "; });
  Wake();
  Ui.Click("box");
  EXPECT_TRUE(Ui.Has("mixed"));
  EXPECT_NE(box.Tf().LocalScale(), Vec3::One);
  toggle.SetState(MultiToggle::States::On);
  toggle.SetState(MultiToggle::States::On);
  Ui.Click("box");
  EXPECT_EQ(heard, "on? changed off? ");
  Step(1);
  EXPECT_NEAR(box.Tf().LocalScale().X, 1, 1e-4);
}

TEST_F(Widgets, BarsKeepClearOfNotches) {
  UiRect& bar = *Node<SafeAreaBot, SafeAreaTop>("bar").Find<UiRect>();
  Ui.Screen(1080, 2400, Rect{{0, 96}, {1080, 2310}});
  Wake();
  EXPECT_EQ(bar.AnchorMin(), (Vec2{0.5f, 0.04f}));
  EXPECT_EQ(bar.AnchorMax(), (Vec2{0.5f, 0.9625f}));
}

TEST_F(Widgets, WindowsKeepClearOfNotchesAndOfNarrowScreens) {
  for (auto [width, notch] : {std::pair(2400.f, 130.f), {1920.f, 130.f}, {1440.f, 0.f}}) {
    const Rect safe{{notch, 0}, {width - notch, 1080}};
    Ui.Screen(int(width), 1080, safe);
    auto expectInside = [&](auto handler, std::string_view part) {
      const auto window = Finish(WindowManager::OpenWindowAsync(TWindowHandlerWrapper(handler)));
      Step(1);
      const Rect place = Ui.Find(part).Find<UiRect>()->ScreenRect();
      EXPECT_TRUE(place.Min.X > safe.Min.X - 1 && place.Max.X < safe.Max.X + 1) << part << " at " << width;
      window->Close();
      Step(1);
    };
    expectInside(WindowOf<Window_Inventory>, "Inventory/frame");
    expectInside(WindowOf<Window_QuickMenu>, "QuickMenu/closeButton");
    expectInside(WindowOf<Window_QuickMenuWaiting>, "QuickMenuWaiting/scrollBar");
  }
}

TEST_F(Widgets, ArrowsPageAndShowWhereThereIsMore) {
  SceneObject& view = Node<UiMask>("view");
  UiRect& content = *Node("content", &view).Find<UiRect>();
  content.SetSize({200, 100});
  auto& scroll = Put<UiScroll>(view, R"({"horizontal": true, "vertical": false, "content": "content"})");
  Node<UiButton>("previous");
  Node<UiButton>("next");
  auto& arrows =
      Put<UIScrollArrows>(view, R"({"scroll": "view", "mask": "view", "previous": "previous", "next": "next"})");
  scroll.SetPosition(Axis::X, 0);
  Wake();
  EXPECT_FALSE(Ui.Has("previous"));
  arrows.ScrollBy(1);
  Step(0.5);
  EXPECT_NEAR(scroll.Position().X, 0.8, 1e-3);
  arrows.ScrollBy(1);
  Step(0.5);
  EXPECT_TRUE(Ui.Has("previous") && !Ui.Has("next"));
  EXPECT_EQ(view.Find<UiMask>()->Insets(), (Vec4{0, 0, -90, 0}));
}

TEST_F(Widgets, WhatIsShownAgainWhileItFadesOutStays) {
  auto& hint = *Node<FadeAnimation, Tooltip>("hint").Find<Tooltip>();
  auto& dim = Put<DimOverlay>(Node<FadeAnimation>("dim"), R"({"fade": "dim"})");
  Wake();
  hint.Show();
  dim.Show(1);
  dim.Show(2);
  hint.Hide();
  dim.Hide(1);
  dim.Hide(2);
  Step(0.1);
  hint.Show();
  dim.Show(1);
  Step(1);
  EXPECT_TRUE(Ui.Has("hint") && Ui.Has("dim"));
  Ui.Press(Key::Space);
  dim.Hide(1);
  Step(1);
  EXPECT_FALSE(Ui.Has("hint") || Ui.Has("dim"));
}

TEST_F(Widgets, AnAddressedImageStaysHiddenUntilItsSpriteIsThere) {
  auto& tile = Put<AddressedAssetsImage>(Node<UiImage>("tile"),
                                         R"({"image": "tile", "spriteRef": "icon-map", "autoLoad": false})");
  Wake();
  UiImage& image = *tile.Find<UiImage>();
  EXPECT_FALSE(image.Enabled());
  Finish(tile.LoadImageAsync());
  EXPECT_TRUE(image.Enabled() && image.Shown());
  tile.UnloadImage();
  EXPECT_FALSE(image.Enabled() || image.Shown() || tile.IsLoadedOrLoading());
}

TEST_F(Widgets, LettersAreSpreadAlongTheCurveOnce) {
  SceneObject& label = Node<UiText>("label");
  Put<UISplineText>(label, R"({"points": [[0, 0], [0, 1], [0, 2], [0, 300]]})");  // straight up, at an uneven speed
  Wake();
  label.Find<UiText>()->SetText("III");
  Step(0.1);
  const TextGlyph& middle = label.Find<UiText>()->Glyphs()[1];
  EXPECT_NEAR((middle.Corners[0].Y + middle.Corners[2].Y) / 2, 150, 8);
  EXPECT_LT(middle.Corners[1].X, middle.Corners[0].X - 5);  // its top points to the left
}

TEST_F(Widgets, APolygonFadesFromItsOutline) {
  auto& region = Put<UIFreeformPolygon>(Node("region"), R"({"tint": "#ff0000"})");
  Wake();
  ASSERT_EQ(region.Mesh().Vertices.size(), 2u * 64 * 3);
  for (const UiVertex& vertex : region.Mesh().Vertices)
    EXPECT_NEAR(vertex.Tint.A, 255 * std::max(std::abs(vertex.Position.X), std::abs(vertex.Position.Y)) / 50, 1);
}

TEST(Polygons, TheTrianglesCoverTheOutlineHoweverFineTheyAre) {
  std::vector<Vec2> outline{{0, 0}, {100, 0}, {100, 40}, {40, 40}, {40, 100}, {0, 100}};
  auto covered = [](const PolygonMesh& mesh) {
    float area = 0;
    for (auto [a, b, c] : mesh.Triangles)
      area += std::abs(PolygonGeometry::Area(std::array{mesh.Vertices[a], mesh.Vertices[b], mesh.Vertices[c]}));
    return area;
  };
  for (int direction = 0; direction < 2; ++direction, std::ranges::reverse(outline)) {
    PolygonMesh mesh = PolygonMesh::Triangulate(outline);
    EXPECT_FLOAT_EQ(covered(mesh), 6400);
    mesh.AutoSubdivideTriangles(15);
    EXPECT_NEAR(covered(mesh), 6400, 0.1);
    for (auto& corners : mesh.Triangles)
      for (size_t i = 0; i < 3; ++i)
        EXPECT_LE(Distance(mesh.Vertices[corners[i]], mesh.Vertices[corners[(i + 1) % 3]]), 15);
    mesh.RelaxMesh(outline, 20, 0.5f);
    for (size_t i = 0; i < mesh.Vertices.size(); ++i)
      EXPECT_EQ(mesh.IsBoundary[i], PolygonGeometry::DistanceToPolygon(mesh.Vertices[i], outline) < 1e-3f);
  }

  const Rect bounds{{0, 0}, {100, 100}};
  for (auto [rect, touches] : {std::pair{Rect{{60, 60}, {90, 90}}, false},  // outside, in the bend of the polygon
                               {{{10, 10}, {20, 20}}, true},
                               {{{60, -10}, {70, 50}}, true},  // only the edges cross
                               {{{-10, -10}, {110, 110}}, true}})
    EXPECT_EQ(PolygonGeometry::IsRectIntersectingPolygon(rect, outline, bounds), touches);
}

TEST_F(Widgets, TwoFingersThatLandAtOnceAreBothHeard) {
  Spawn("SoundManager");
  InputDevice& screen = Input::Connect({.Kind = DeviceKind::Touchscreen, .Name = "Screen"});
  for (int finger : {0, 1}) Input::QueueFinger(screen, finger, FingerPhase::Down, {float(finger) * 300, 500});
  Step(Frame);
  const auto sources = Scenes::FindAll<SoundSource>();
  EXPECT_EQ(std::ranges::count_if(sources, [](auto source) { return source->IsPlaying(); }), 2);
  Input::Disconnect(screen);
}
