/*
 * Places prefabs by name around a hero, lets game time run with Step or StepUntil, and checks what
 * is left of them. Things that may vanish are held in a Ref, which tests false once its object is
 * gone, so a check after the end doesn't touch a dead object. Some cases skip the waiting: they
 * call a component's method or a static function directly and compare the numbers.
 */
#include "engine/animation/bezier_ik_constraint.hpp"
#include "engine/animation/timeline_director.hpp"
#include "engine/camera/virtual_camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/combat/statuses/elemental_compatible_implementation.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/enemies/framework/boss.hpp"
#include "game/enemies/framework/equipment/character_hairstyle.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/props/mirrors/mirror_only_reflection_probe.hpp"
#include "game/props/mirrors/mirror_reflection.hpp"
#include "game/world/breakables/boss_hit_props.hpp"
#include "game/world/breakables/burnable.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/light_rays/mirror_aim_camera.hpp"
#include "game/world/songs/echo_shrine_puzzle.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class PropsTest : public HeroTest {};

struct SomeBoss : Component, IBoss {};

TEST_F(PropsTest, OnlyABossHarmsACrackedColumn) {
  Health& health = *Spawn("BossColumn", {5, 0, 0}).Find<Health>();
  SceneObject& boss = Create("boss");
  boss.Add<SomeBoss>();
  health.TakeDamage(1, {&Hero().Object(), &Hero().Object()});
  health.TakeDamage(2, {&boss, &boss});
  // No source object is given here, so the tag alone has to mark the blow as a boss's.
  health.TakeDamage(4, nullptr, {BossHitTag{}});
  // The blows are 1, 2 and 4, so that the sum tells which of them counted: 6 is 2 + 4, and the
  // hero's 1 is missing.
  EXPECT_EQ(health.MaxValue() - health.Value(), 6);

  const Ref<BossHitFragile> column = health.Find<BossHitFragile>();
  column->Break();
  EXPECT_TRUE(StepUntil([&] { return !column; })) << "a boss who runs into it needs no blow";
}

TEST_F(PropsTest, StrawThatIsLitTwiceBurnsOutOnce) {
  const Ref<Burnable> straw = Spawn("Straw", {5, 0, 0}).Find<Burnable>();
  int killed = 0;
  straw->Killed.Add(&Hero(), [&](INonHealthKillable&) { ++killed; });
  straw->Ignite();
  // By now the fire is out but the straw still stands, which the next Ignite needs: it goes
  // through the Ref.
  Step(4.3);
  EXPECT_FALSE(straw->Implementation().IsActive());
  straw->Ignite();
  Step(1);
  EXPECT_FALSE(straw);
  // Waits longer than the first fire took, so that a second fire lit by the second Ignite would
  // have ended and been counted.
  Step(5);
  EXPECT_EQ(killed, 1);
}

TEST_F(PropsTest, APillarFallsOnceThoughItBreaksItsOtherSupportOnTheWay) {
  SceneObject& pillar = Spawn("FallingPillar", {5, 0, 0});
  const auto posts = pillar.FindAllBelow<Health>();
  // Runs before the support is broken, so that the 0.8 expected below shows the timeline starting
  // with the break and not with the spawn.
  Step(0.2);
  posts[0]->Kill();
  Step(0.8);
  EXPECT_FALSE(posts[1]);
  // Had the second post's breaking started the fall anew, the time would be less than the 0.8 s
  // since the first one broke.
  EXPECT_NEAR(pillar.Find<TimelineDirector>()->Time, 0.8, 0.05);
}

TEST_F(PropsTest, AFrozenPotShattersIntoIce) {
  const Ref<SceneObject> pot = &Spawn("Pot", {5, 0, 0});
  Step();
  pot->Find<IDotCompatibleProvider<IWet>>()->Implementation().TryStart(0, 0, 5);
  pot->Find<IDotCompatibleProvider<IFreezable>>()->Implementation().TryStart(0, 0, 5);
  Step(0.2);
  // An assertion that stops the test, because killing a pot that isn't frozen would say nothing
  // about ice.
  ASSERT_TRUE(pot->Find<ElementalCompatibleImplementation>()->IsFrozen());
  pot->Find<Health>()->Kill();
  EXPECT_TRUE(StepUntil([&] { return !pot; }));
}

TEST_F(PropsTest, AMirrorTakesTheNearestProbeThatHoldsIt) {
  const auto disc = Spawn("Mirror", {10, 0, 0}).FindBelow<MirrorReflection>()->Find<Renderer>();
  EXPECT_FALSE(disc->Overrides()) << "its material keeps its own say";
  const auto far = Spawn("MirrorProbe", {10, 2, 9}).Find<MirrorOnlyReflectionProbe>();
  const auto near = Spawn("MirrorProbe", {10, 2, 3}).Find<MirrorOnlyReflectionProbe>();
  // This probe is 13 away along Z and doesn't hold the mirror. It shows at the end: with the other
  // two gone, the mirror uses no cube rather than this one.
  Spawn("MirrorProbe", {10, 2, 13});
  EXPECT_EQ(disc->Overrides()->Get<Ptr<Texture>>("_MirrorCube"), near->Cubemap());
  near->SetEnabled(false);
  EXPECT_EQ(disc->Overrides()->Get<Ptr<Texture>>("_MirrorCube"), far->Cubemap());
  far->Object().DestroyNow();
  // The overrides stay once a probe has been used; the flag at 0 is what turns the cube off.
  EXPECT_EQ(disc->Overrides()->Get<float>("_UseMirrorCube"), 0.f);
}

TEST(MirrorAim, TheViewAndHisStepsFollowHowFarTheRayIsOff) {
  const Vec3 off = Quat::Euler(0, 17.5f, 0) * Vec3::Forward;
  // The ray is 17.5 degrees off, halfway between 30 and 5: (30 - 17.5) / (30 - 5) = 0.5. The
  // target's height of 4 doesn't count, or the angle would be larger.
  EXPECT_NEAR(MirrorAimCamera::AimWeight(true, off, {0, 4, 10}, 30, 5), 0.5f, 0.001f);
  // Seen from above, the ray along Z passes the point 3 to the side; the height of 9 is left out.
  EXPECT_NEAR(MirrorAimCamera::MissDistance({}, Vec3::Forward, {3, 9, 4}), 3, 0.001f);
  // The ray now leads away from the point, so the nearest place on it is its start: the root of 3
  // * 3 + 4 * 4 is 5.
  EXPECT_NEAR(MirrorAimCamera::MissDistance({}, -Vec3::Forward, {3, 9, 4}), 5, 0.001f);
  EXPECT_NEAR(MirrorAimCamera::AimSideSpeed(0.8f, 2, 1, 10), 0.1f, 0.001f);
}

TEST_F(PropsTest, AShrineWithoutSongsIsRefusedAndStaysSilent) {
  SceneObject& shrine = Create("shrine");
  // Kept inactive so that the puzzle doesn't wake before its fields are set and Validate has
  // reported the one problem, the songs that the configuration lacks.
  shrine.SetActive(false);
  auto& puzzle = Configure(shrine.Add<EchoShrinePuzzle>(), R"({"stones": ["stone"], "originStone": "origin",
                           "correctCount": 1, "gates": "gates", "camera": "camera"})",
                           {{"stone", Spawn("EchoStone", {5, 0, 0}).Find<EchoStone>().Get()},
                            {"origin", Spawn("EchoStone", {8, 0, 0}).Find<EchoStone>().Get()},
                            {"gates", Spawn("Gates", {8, 0, 8}).Find<Gates>().Get()},
                            {"camera", &Create("camera").Add<VirtualCamera>()}});
  Checker check;
  puzzle.Validate(check);
  EXPECT_EQ(check.Problems.size(), 1u);
  shrine.SetActive(true);
  // Nothing is expected after this: waking and running without songs merely has to raise no error.
  Step(0.1);
}

TEST_F(PropsTest, AChainLiesAlongItsCurveAlsoWhereItsPointsMeet) {
  auto& chain = *Spawn("Tendril", {5, 0, 0}).Find<BezierIKConstraint>();
  chain.Points = {chain.Root, chain.Points[1]};
  chain.Points[1]->SetPosition({15, 0, 0});
  chain.Bend();
  const Vec3 way = chain.Tip->Position() - chain.Root->Position();
  // The curve runs on to x = 15, but the chain is only 3 long, so its tip stops 3 along the way.
  EXPECT_LT(Distance(way, {3, 0, 0}), 0.01f);

  // Both ends are now the same point, so the curve has no length and gives no direction. The chain
  // must still keep its full length of 3.
  chain.Points = {chain.Points[1], chain.Points[1]};
  chain.Points[0]->SetPosition({});
  chain.Bend();
  EXPECT_NEAR(Distance(chain.Tip->Position(), chain.Root->Position()), 3, 0.01f);
}

TEST_F(PropsTest, AWhirlpoolDrawsHimInAndForgetsWhoHasGone) {
  Spawn("Whirlpool", {2, 0, 0});
  Step(1);
  EXPECT_NEAR(Position().X, 0.9f, 0.1f);
  // Another hero appears far outside the pull. He has to stay at -10, though the whirlpool had
  // hold of one a moment ago.
  SpawnHero({-10, 0, 0});
  Step(1);
  EXPECT_NEAR(Position().X, -10, 0.01f);
}

TEST_F(PropsTest, BonesInABlockShowOneOfTheirLooksAndAlwaysThatOne) {
  SceneObject& bones = Spawn("Crypt-Bones", {5, 0, 0});
  // Initializes the same bones again for each block, so a look hidden by an earlier call must be
  // able to come back, and the earlier one must go.
  auto lookIn = [&](Guid block) {
    bones.Find<IDungeonBlockInitializable>()->Initialize({.BlockGuid = block});
    const auto shown = bones.FindAllBelow<MeshRenderer>();
    EXPECT_EQ(shown.size(), 1u);
    return shown.front().Get();
  };
  std::set<const MeshRenderer*> looks;
  // With three equally likely looks, the chance that 80 random blocks miss one is about 3 *
  // (2/3)^80, far below one in a billion.
  for (int i = 0; i < 80; ++i) {
    const Guid block = Guid::New();
    const MeshRenderer* look = lookIn(block);
    EXPECT_EQ(lookIn(block), look);
    looks.insert(look);
  }
  EXPECT_EQ(looks.size(), 3u);
}

TEST_F(PropsTest, ThoseOfOneSpawnPointWearTheSameHair) {
  // Spawns a new man on each call, so equal results come from the id and not from one man keeping
  // his hair. The names of his meshes are joined, so a change in one part shows in the text.
  auto hairOf = [](std::string guid) {
    SceneObject& man = Spawn("Herdsman", {5, 0, 0});
    SpawnOverrides overrides;
    overrides.Set({.Name = "guid", .String = std::move(guid)});
    man.Find<ISpawnedInitializer>()->Initialize(overrides);
    std::string meshes;
    for (const auto part : man.FindAllBelow<MeshRenderer>()) meshes += part->Shape()->AssetName();
    return meshes;
  };
  std::set<std::string> looks;
  for (const char* guid : {"a", "b", "c", "d", "e", "f"}) {
    EXPECT_EQ(hairOf(guid), hairOf(guid));
    looks.insert(hairOf(guid));
  }
  // Several of the six ids may share a look, so no more than a second look is asked for.
  EXPECT_GT(looks.size(), 1u);
}

TEST_F(PropsTest, AHelmetTakesTheHairAwayUntilItComesOff) {
  Configure(Hero().Object().Add<CharacterHairstyle>(), R"({"holder": "head", "hairStylePrefabs": ["Hair-Long"]})",
            {{"head", Hero().Equipment().HelmetHolder().Get()}});
  auto hasHair = [] {
    // Gives the change of equipment time to reach the hair before it is looked up.
    Step(0.1);
    return Hero().Tf().FindChild("hair") != nullptr;
  };
  EXPECT_TRUE(hasHair());
  Wear("Item-BronzeHelmet");
  EXPECT_FALSE(hasHair());
  Hero().Equipment().Head().Equip(nullptr);
  EXPECT_TRUE(hasHair());
}
}  // namespace
