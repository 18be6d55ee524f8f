/*
 * Checks two rendering features that change scene objects for a while and must restore them. The
 * glow gives a renderer extra layer bits and remembers in a mark which ones it gave; FigureGlow
 * adds holders on top, and the feature asset turns kinds with members into camera passes. Soft
 * shadows upgrade hard lights in a similar way. Both keep static state, which the fixture resets
 * after each test so that it doesn't leak into the next.
 */
#include <fstream>

#include "engine/render/light.hpp"
#include "engine/scene/clone.hpp"
#include "game/rendering/figure_glow.hpp"
#include "game/rendering/soft_shadows_feature.hpp"
#include "tests/engine/render/render_test_support.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
using Glow = RevealGlowFeature;
using Kind = Glow::Kind;
constexpr uint32_t RevealBit = 0x200, ExecutionBit = 0x400;
struct RevealGlowTest : RenderTest {
  ~RevealGlowTest() override {
    Glow::ResetStatics();
    SoftShadowsFeature::ResetStatics();
  }
};
}  // namespace

TEST_F(RevealGlowTest, GlowTakesBackOnlyTheLayersThatItGave) {
  auto& cube = AddCube({0, 0, 5});
  Glow::Add(&cube, Kind::Reveal);
  Glow::Add(&cube, Kind::Reveal);
  Glow::Add(&cube, Kind::Execution);
  // Adding the same kind twice sets its bit once, so a single Remove takes it away.
  EXPECT_EQ(cube.RenderingLayers, 1 | RevealBit | ExecutionBit);
  auto& copy = Clone(cube);
  EXPECT_EQ(copy.RenderingLayers, 1u);  // the copy doesn't glow
  Glow::Remove(&cube, Kind::Reveal);
  // Fury was never given to the cube, so taking it away must change nothing.
  Glow::Remove(&cube, Kind::Fury);
  EXPECT_EQ(cube.RenderingLayers, 1 | ExecutionBit);
  EXPECT_EQ(cube.Find<RevealGlowMark>()->Layers, ExecutionBit);
  Glow::Clear(Kind::Execution);
  EXPECT_EQ(cube.RenderingLayers, 1u);

  cube.RenderingLayers = RevealBit;  // a layer that the cube had before the glow
  Glow::Add(&cube, Kind::Reveal);
  Glow::Remove(&cube, Kind::Reveal);
  // The glow gave nothing here, as the bit was already set, so it has nothing to take back.
  EXPECT_EQ(cube.RenderingLayers, RevealBit);
}

TEST_F(RevealGlowTest, AGlowThatSeveralHoldGoesOutWithTheLast) {
  auto& cube = AddCube({0, 0, 5});
  FigureGlow shield(Kind::Aristeia), hero(Kind::Aristeia);
  const uint32_t dark = cube.RenderingLayers;
  shield.Show(cube.Object());
  hero.Show(cube.Object());
  // Showing twice still makes one holder: a single Hide below lets go.
  hero.Show(cube.Object());
  shield.Hide();
  EXPECT_NE(cube.RenderingLayers, dark);
  // Holders are told apart, not counted by calls. A plain count would let this second Hide end the
  // hero's glow.
  shield.Hide();
  EXPECT_NE(cube.RenderingLayers, dark) << "it had already let go";
  hero.Hide();
  EXPECT_EQ(cube.RenderingLayers, dark);
}

TEST_F(RevealGlowTest, OnlyTheMainCameraDrawsKindsThatHaveMembersAndAMaterial) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "looks");
  // Reveal and Fury get a material and Execution gets none, which the pass counts below rely on.
  std::ofstream(folder / "looks/glow.json") << R"([{"$type": "Material", "$name": "gold", "shader": "glow"},
      {"$type": "RevealGlowFeature", "$name": "glow", "material": "gold", "furyMaterial": "gold"}])";
  EXPECT_TRUE(Assets::Open(folder.Path).empty());
  auto passesOf = [&](Camera& camera) {
    std::vector<OverridePass> passes;
    Render::PassesWanted.Raise(camera, passes);
    return passes.size();
  };
  EXPECT_EQ(passesOf(Eye), 0u);
  auto& cube = AddCube({0, 0, 5});
  Glow::Add(&cube, Kind::Execution);
  EXPECT_EQ(passesOf(Eye), 0u);  // the asset has no material for this kind
  Glow::Add(&cube, Kind::Reveal);
  EXPECT_EQ(passesOf(Eye), 2u);  // one for visible parts, one for hidden parts
  Glow::Add(&cube, Kind::Fury);
  EXPECT_EQ(passesOf(Eye), 3u);  // this kind isn't shown through walls
  EXPECT_EQ(passesOf(World->Create("map").Add<Camera>()), 0u);
  // Drops the loaded feature, so that it adds no passes in later tests.
  Assets::DropAll();
}

TEST_F(RevealGlowTest, SoftShadowsGoBackToThoseThatWereHard) {
  auto sun = [&](LightShadows shadows) -> Light& {
    auto& light = World->Create("sun").Add<Light>();
    light.Kind = LightKind::Directional;
    light.Shadows = shadows;
    return light;
  };
  auto &hard = sun(LightShadows::Hard), &soft = sun(LightShadows::Soft);
  SoftShadowsFeature::SetEnabled(true);
  FrameLoop::Step();
  // Only the hard light counts as upgraded. The soft one isn't recorded, so switching off doesn't
  // make it hard.
  EXPECT_TRUE(hard.Shadows == LightShadows::Soft && SoftShadowsFeature::UpgradedCount() == 1);
  SoftShadowsFeature::SetEnabled(false);
  EXPECT_TRUE(hard.Shadows == LightShadows::Hard && soft.Shadows == LightShadows::Soft);
}
