/*
 * Runs whole frames through a recording render port and checks what each camera was given: how
 * many things and lights, whether there was fog, and the colours in drawing order. A test changes
 * the scene and calls the fixture's Draw, which steps one frame and hands back the first camera's
 * record. Tests with a second camera or direct Render calls read the port's whole list instead.
 * The tests near the end look at mesh data, and the last one counts the memory allocations of
 * moving trails, lines and sprites.
 */
#include "engine/render/camera_drawing.hpp"
#include "engine/render/draw_runs.hpp"
#include "engine/render/light.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/render/sorting_group.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/render/trail_renderer.hpp"
#include "tests/allocations.hpp"
#include "tests/engine/render/render_test_support.hpp"
#include "tests/logged.hpp"

namespace {
// All gets one record for each view drawn, in drawing order, until someone clears it. Counts and
// colours are copied out of the view, so they can be read after the frame is over.
struct NotingPort : NullPort {  // records in short what each camera was given to draw
  struct Seen {
    size_t Visible, Lights;
    bool HasFog;
    std::vector<Color> Tints;
    int Calls = 0;
  };
  std::vector<Seen> All;
  void Draw(const CameraView& view) override {
    // The base has members of its own that tests read, such as Cameras, so it has to see each view
    // too.
    NullPort::Draw(view);
    Seen seen{view.Visible.size(), view.Lights.size(), view.Air.Fog.Enabled, {}};
    const DrawItem* last = nullptr;
    for (uint32_t index : view.Visible) {
      auto& item = view.Items[index];
      // Only neighbours in the list are compared, so the order matters: of A, A, B, A, where A and
      // B can't share, the calls begin at the first A, at B and at the last A, which makes 3.
      seen.Calls += !last || !SharesCall(*last, item, false);
      last = &item;
      // An override without a colour, such as one of smoothness alone, falls back to the colour of
      // the material.
      auto tint = item.Overrides ? item.Overrides->Get<Color>("_BaseColor") : std::nullopt;
      seen.Tints.push_back(tint.value_or(item.Look->Get<Color>("_BaseColor")));
    }
    All.push_back(seen);
  }
  using NullPort::Draw;
};

struct RenderingTest : RenderTest {
  // The constructor hands ownership to Render. This plain pointer is for reading only and is good
  // until another port is set, which the base fixture does in its destructor.
  NotingPort* Port = new NotingPort;
  RenderingTest() { Render::SetPort(std::unique_ptr<RenderPort>(Port)); }
  // Old records are cleared first, so the front one belongs to this frame. If no camera drew, the
  // result is a record of zeros.
  NotingPort::Seen Draw() {
    Port->All.clear();
    FrameLoop::Step();
    return Port->All.empty() ? NotingPort::Seen{} : Port->All.front();
  }
};
}  // namespace

TEST_F(RenderingTest, ThingsAreSeenWhileTheyStandInTheView) {
  auto &ahead = AddCube({0, 0, 10}), &behind = AddCube({0, 0, -10}), &hidden = AddCube({0, 0, 10});
  hidden.Object().SetLayer(5);
  // Every bit but bit 5, so the third cube is left out although it stands in front of the camera.
  Eye.CullingMask = ~LayerMask{1u << 5};
  // Asked before any frame has run, so the answer can't come from an earlier drawing.
  EXPECT_TRUE(ahead.IsVisible() && !behind.IsVisible() && !hidden.IsVisible());
  EXPECT_EQ(Draw().Visible, 1u);
  // 100 to the side at a distance of 10 is about 84 degrees off the camera's axis, far outside the
  // view.
  ahead.Tf().SetPosition({100, 0, 10});
  behind.Tf().SetPosition({0, 0, 20});
  EXPECT_TRUE(!ahead.IsVisible() && behind.IsVisible());
  behind.SetEnabled(false);
  EXPECT_FALSE(behind.IsVisible());
  EXPECT_EQ(Draw().Visible, 0u);
  Eye.SetEnabled(false);
  EXPECT_TRUE(ahead.IsVisible());  // no camera is enabled, so it must not count as hidden
}

TEST_F(RenderingTest, HandlersChangeThingsForOneCamera) {
  auto& second = World->Create("second").Add<Camera>();
  // The greater depth has this camera drawn after the main one, which the expected order relies
  // on.
  second.Depth = 1;
  auto& light = World->Create("lamp").Add<Light>();
  light.Tf().SetPosition({0, 0, 5});
  std::vector<std::string> order;  // each with the number of cameras drawn until then
  auto note = [&](std::string_view what, Camera& camera) {
    order.push_back(fmt::format("{} {} {}", what, camera.Object().Name, Port->Cameras));
  };
  Render::CameraBegins.Add(&light, [&](Camera& camera) {
    note("begin", camera);
    // The lamp is on for the main camera alone and the fog for the other alone. The records can
    // differ like that only if lights and air are gathered after this handler has run for the
    // camera, not once for the frame.
    light.SetEnabled(&camera == &Eye);
    Atmosphere::Current().Fog.Enabled = &camera != &Eye;
  });
  Render::CameraEnded.Add(&light, [&](Camera& camera) { note("end", camera); });
  Draw();
  // The second camera begins at a count of 1, so the first was drawn and ended before it.
  EXPECT_EQ(order, (std::vector<std::string>{"begin camera 0", "end camera 1", "begin second 1", "end second 2"}));
  EXPECT_TRUE(Port->All[0].Lights == 1 && !Port->All[0].HasFog && Port->All[1].Lights == 0 && Port->All[1].HasFog);
  second.SetEnabled(false);
  Port->All.clear();
  second.Render();  // on demand, at once
  EXPECT_EQ(Port->All.size(), 1u);
}

TEST_F(RenderingTest, OverridesBelongToOneRenderer) {
  const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
  auto &first = AddCube({-1, 0, 10}), &second = AddCube({1, 0, 10});
  PropertySet values;
  values.Set("_BaseColor", red);
  first.Override(values);
  // The same set is changed after the first cube took it. The first must stay red, so Override has
  // to keep values of its own.
  values.Set("_BaseColor", blue);
  second.Override(values);
  auto tints = Draw().Tints;
  EXPECT_THAT(tints, testing::UnorderedElementsAre(red, blue));
  EXPECT_EQ(first.Overrides()->Get<Color>("_BaseColor"), red);

  // Emptied so that the slot's override holds smoothness alone. With blue still in it, the next
  // check couldn't tell which override the blue came from.
  values.Clear();
  values.Set("_Smoothness", 0.5f);
  second.Override(values, 0);  // for slot 0; other values stay those of the whole renderer
  EXPECT_THAT(Draw().Tints, testing::UnorderedElementsAre(red, blue));
  first.ClearOverride();
  second.ClearOverride();
  second.ClearOverride(0);
  EXPECT_THAT(Draw().Tints, testing::Each(Color::White));
}

TEST_F(RenderingTest, WhatStandsStillIsDrawnInOneCallForEachMaterial) {
  const auto stone = Material::Create("lit"), leaves = Material::Create("foliage");
  auto add = [&](const Ptr<Mesh>& shape, const Ptr<Material>& look) -> MeshRenderer& {
    auto& one = AddCube({0, 0, 10}, look);
    one.SetShape(shape);
    return one;
  };
  auto& moving = add(Meshes::Cube(), stone);
  add(Meshes::Sphere(), stone);
  add(Meshes::Cylinder(), stone);
  EXPECT_EQ(Draw().Calls, 1);
  // A move shows in the very next frame: the cube gets a call of its own beside the one that the
  // other two share.
  moving.Tf().SetPosition({0, 1, 10});
  EXPECT_EQ(Draw().Calls, 2);
  // A thing must stand still for some frames before it shares a call again; 40 are enough.
  for (int i = 0; i < 40; ++i) Draw();
  EXPECT_EQ(Draw().Calls, 1);

  add(Meshes::Cube(), leaves);  // leaves sway by their height in the mesh, so different meshes can't share a call
  add(Meshes::Sphere(), leaves);
  // One call for the three stone bodies and one for each foliage mesh: 1 + 2 = 3.
  EXPECT_EQ(Draw().Calls, 3);
}

TEST_F(RenderingTest, MaterialsKnowTheirShadersPropertiesAndKeepTheirNames) {
  auto ghost = Material::Create("ghost", "mat-spirit");
  EXPECT_TRUE(ghost->Has("_GhostEmission") && !ghost->Has("_dissolve"));
  ghost->Set("_GhostEmission", Color::White);
  auto copy = ghost->Copy();
  copy->Set("_GhostEmission", Color::Black);
  // The copy was set to black, so white here shows that the two share no values.
  EXPECT_EQ(ghost->Get<Color>("_GhostEmission"), Color::White);
  EXPECT_EQ(copy->AssetName(), "mat-spirit");
  // An unknown shader still gives a material, only without the property, and reports one error.
  EXPECT_FALSE(Material::Create("no such shader")->Has("_GhostEmission"));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RenderingTest, QueuedMeshesAppearInOneDrawingOfTheirCamera) {
  auto& map = World->Create("map").Add<Camera>();
  map.SetEnabled(false);
  Render::DrawMesh(map, Meshes::Cube(), 0, Material::Default(), Mat4::Placed({0, 0, 5}, {}));
  // The main camera draws first and must neither show the mesh nor use it up. The map's first
  // drawing takes it and the second finds nothing, so the counts are 0, 1, 0.
  Eye.Render();
  map.Render();
  map.Render();
  EXPECT_EQ(Port->All[0].Visible + Port->All[2].Visible, 0u);
  EXPECT_EQ(Port->All[1].Visible, 1u);
}

TEST_F(RenderingTest, SeeThroughThingsAreDrawnFromBackToFront) {
  auto glass = [](float red) {
    auto material = Material::Create("ghost");
    material->Set("_BaseColor", Color{red, 0, 0, 1});
    return material;
  };
  AddCube({0, 0, 10}, glass(0.2f));
  AddCube({0, 0, 30}, glass(0.1f));
  AddCube({0, 0, 20});
  // By distance alone this one would be the first of the glass cubes; its higher sorting order
  // outweighs that and makes it the last.
  AddCube({0, 0, 40}, glass(0.3f)).SortingOrder = 1;
  auto tints = Draw().Tints;
  ASSERT_EQ(tints.size(), 4u);
  // The solid cube comes before all the glass, though it stands in the midst of it.
  EXPECT_EQ(tints[0], Color::White);
  EXPECT_THAT((std::vector{tints[1].R, tints[2].R, tints[3].R}), testing::ElementsAre(0.1f, 0.2f, 0.3f));
}

TEST_F(RenderingTest, NothingComesBetweenTheThingsOfASortingGroup) {
  auto mark = [&](float distance, float tint) {
    auto& root = World->Create("mark");
    root.Tf().SetPosition({0, 0, distance});
    root.Add<SortingGroup>();
    // Made in the reverse of the expected order, so the order of creation can't pass for sorting.
    for (int order : {2, 1}) {
      auto material = Material::Create("ghost");
      material->Set("_BaseColor", Color{tint + 0.1f * float(order), 0, 0, 1});
      auto& part = AddCube({}, material);
      // Disabled meanwhile, so that it is enabled with its group and its sorting order already in
      // place.
      part.SetEnabled(false);
      part.Tf().SetParent(&root.Tf());
      // Set after the parent, since a change of parent keeps the place in the world and would
      // alter a local position set before.
      part.Tf().SetLocalPosition({0, 0, float(order)});
      part.SortingOrder = order;
      part.SetEnabled(true);
    }
  };
  mark(20, 0.5f);
  mark(20.5f, 0);  // its front is in front of the other's back
  std::vector<float> reds;
  for (Color tint : Draw().Tints) reds.push_back(tint.R);
  // By distance alone the parts at 22.5, 22, 21.5 and 21 would mix the groups: 0.2, 0.7, 0.1, 0.6.
  // Instead the farther group is drawn whole, then the nearer, each by its sorting orders.
  EXPECT_THAT(reds, testing::ElementsAre(0.1f, 0.2f, testing::FloatEq(0.6f), testing::FloatEq(0.7f)));
}

TEST_F(RenderingTest, TheCardHearsOnceOfATextureThatHasGone) {
  auto material = Material::Create("lit");
  auto texture = Texture::Create(4, 4);
  uint64_t id = texture->MirrorId();
  material->Set("_BaseMap", texture);
  AddCube({0, 0, 10}, material);
  Assets::Destroy(*texture);
  Draw();  // the material still refers to it
  // The test's reference and the material's go only now, after the frame that followed the
  // destruction. This must not cause a second notice for the same id.
  texture = nullptr;
  material->Values.Remove("_BaseMap");
  Draw();
  EXPECT_EQ(std::ranges::count(Port->Forgotten, id), 1);
}

TEST_F(RenderingTest, PosesAreBakedIntoMeshes) {
  auto& object = World->Create("figure");
  auto& figure = object.Add<SkinnedRenderer>();
  auto& bone = World->Create("bone", &object.Tf());
  object.Tf().SetPose({5, 0, 0}, Quat::Euler(0, 90, 0));
  object.Tf().SetLocalScale({2, 2, 2});
  auto mesh = Assets::Create<Mesh>("stick");
  mesh->Parts = {{.Size = {0.2f, 1, 0.2f}, .Bevel = 0},
                 {.Size = {0.2f, 1, 0.2f}, .At = {0, 1, 0}, .Bevel = 0, .Bone = 1}};
  // The second joint sits where the two parts meet, so the upper part reaches from 0 to 1 above
  // it.
  mesh->Joints = {{}, {0, 0.5f, 0}};
  mesh->Prepare();
  figure.SetShape(mesh);
  figure.Bones = {&object.Tf(), &bone.Tf()};
  bone.Tf().SetLocalPose({0, 0.5f, 0}, Quat::Euler(90, 0, 0));  // the upper half points forward
  auto baked = Assets::Create<Mesh>("baked");
  figure.Bake(*baked, true);
  EXPECT_NEAR(baked->Box().Max.Z, 1, 1e-3);
  // The upper part now lies flat at the height of its joint, with half its thickness above that:
  // 0.5 + 0.1 = 0.6.
  EXPECT_NEAR(baked->Box().Max.Y, 0.6f, 1e-3);
  figure.Bake(*baked);  // as large as it is in the world
  // Only the object's scale of 2 has been added. Its quarter turn would have moved this length
  // from z to x.
  EXPECT_NEAR(baked->Box().Max.Z, 2, 1e-3);
}

TEST_F(RenderingTest, BadMeshesAreRefused) {
  auto mesh = Assets::Create<Mesh>("bad");
  mesh->Positions = {{}, Vec3::Up, Vec3::Right};
  mesh->Indices = {0, 1, 3};
  EXPECT_THROW(mesh->Changed(), std::invalid_argument);
  mesh->Indices = {0, 1, 2};
  // One normal for three vertices; there must be as many as positions or, as below, none.
  mesh->Normals = {Vec3::Up};
  EXPECT_THROW(mesh->Changed(), std::invalid_argument);
  mesh->Normals.clear();
  mesh->Changed();
  EXPECT_TRUE(mesh->Box() == (Bounds{{}, {1, 1, 0}}) && mesh->SubMeshes.size() == 1);
}

// Solid built-in meshes are closed, and their faces point outwards: from any side, as much of their area faces the
// viewer as faces away.
TEST_F(RenderingTest, BuiltBodiesLookOutwards) {
  for (auto mesh : {Meshes::Cube(), Meshes::Sphere(), Meshes::Capsule(), Meshes::Cylinder()}) {
    Vec3 sum;
    float volume = 0;
    for (size_t i = 0; i < mesh->Indices.size(); i += 3) {
      Vec3 a = mesh->Positions[mesh->Indices[i]], b = mesh->Positions[mesh->Indices[i + 1]],
           c = mesh->Positions[mesh->Indices[i + 2]];
      // Twice the triangle's area along its normal. Over a closed surface these add up to zero; a
      // missing or flipped triangle leaves a rest.
      sum += Cross(b - a, c - a);
      // The signed volume between the origin and the triangle. A body turned inside out also has
      // an area sum of zero, but its volume is negative.
      volume += Dot(a, Cross(b, c)) / 6;
    }
    EXPECT_LT(Length(sum), 1e-4) << mesh->AssetName();
    EXPECT_GT(volume, 0.4f) << mesh->AssetName();
  }
}

// Uses the plain fixture, since the noting port fills vectors and would allocate by itself.
TEST_F(RenderTest, TrailsLinesAndMaskedSpritesThatMoveAllocateNothing) {
  SceneObject& arrow = World->Create("arrow");
  arrow.Add<SortingGroup>();
  arrow.Add<SpriteMask>().Picture = Sprite::StandIn("disc");
  auto& gleam = World->Create("gleam", &arrow.Tf()).Add<SpriteRenderer>();
  gleam.SetMaterial(Material::Create("particle"));
  gleam.SetPicture(Sprite::StandIn("ray"));
  gleam.Masking = MaskInteraction::VisibleInsideMask;
  auto& trail = arrow.Add<TrailRenderer>();
  auto& line = arrow.Add<LineRenderer>();
  trail.SetMaterial(Material::Default());
  line.SetMaterial(Material::Default());
  line.SetInWorld(false);
  line.SetPoints({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}});
  size_t vertices = 0;
  auto circle = [&] {
    // 120 steps of 1/60 s make two seconds a circle, longer than the trail's points last, so the
    // trail has its full length before the counted circle.
    constexpr int Frames = 120;
    for (int i = 0; i < Frames; ++i) {
      const float angle = 2 * Pi * float(i) / Frames;
      arrow.Tf().SetPosition({3 * std::cos(angle), 3 * std::sin(angle), 20});
      FrameLoop::Step(1. / 60);
      vertices = CameraDrawing::Collect(Eye).Vertices.size();
    }
  };
  // The first circle lets the buffers grow; only the second, which is the same again, is counted.
  circle();
  const long before = Allocations();
  circle();
  EXPECT_EQ(Allocations() - before, 0);
  EXPECT_NEAR(double(trail.PointCount()), 60, 1) << "a second's worth";
  // A pair for each point of the trail and of the line, and four corners of a quad: with 60 trail
  // points, 2 * 63 + 4 = 130.
  EXPECT_EQ(vertices, 2 * (trail.PointCount() + 3) + 4);
}
