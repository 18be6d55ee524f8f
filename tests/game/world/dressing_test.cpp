// The small components that dress the scenes of quests and dungeons.
#include "engine/physics/physics.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/props/keep_pose.hpp"
#include "game/props/on_destroy_callback.hpp"
#include "game/world/dressing/deactivate_while_health_alive.hpp"
#include "game/world/dressing/quest_state.hpp"
#include "game/world/dressing/scene_helpers.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"
#include "game/world/ropes/rope_line_renderer.hpp"
#include "game/world/triggers/kill_trigger.hpp"
#include "game/world/views/renderers_disabler.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct Dressing : HeroTest {
  // Adds a component whose fields are set before it wakes, as in a scene.
  template <class T> static T& Fit(SceneObject& object, std::string_view json, NamedEntities named = {}) {
    // This turns the whole object off and on, so parts that were fitted to it earlier are disabled
    // and enabled again as well.
    object.SetActive(false);
    // Entities cannot be written in the text, so a field names them by a key of `named`: "it" in
    // the text stands for the entity listed as "it".
    T& part = Configure(object.Add<T>(), json, std::move(named));
    object.SetActive(true);
    return part;
  }

  static AsyncObjectSpawner& BoarSpawner(Vec3 position) {
    // Address and position are set after the spawner woke, but before a frame has run. Callers
    // step afterwards, and find the boar in SpawnedInstance.
    auto& spawner = Fit<AsyncObjectSpawner>(Create("spawner"), "{}");
    spawner.TemplateAddress = "Enemy-Boar";
    spawner.Tf().SetPosition(position);
    return spawner;
  }
};
}  // namespace

TEST_F(Dressing, SceneryOfAQuestShowsInTheListedStatesWhenItIsAsked) {
  auto& scaffold = Fit<QuestState>(Create("scaffold"), R"({"showIf": ["Active", "Failed"]})");
  Quest& quest = HeroSave().Progress.Quests.Bridgeworks;
  using enum Quest::States;
  // The expected values alternate, starting from a scaffold that is shown. So each state has to
  // change the visibility, and a call that did nothing would fail.
  for (auto [state, isShown] : {std::pair(None, false), {Active, true}, {Completed, false}, {Failed, true}}) {
    quest.State = state;
    // A new state in the save has no effect by itself; the scenery still shows what the previous
    // state asked for.
    EXPECT_NE(scaffold.Object().ActiveInTree(), isShown);
    scaffold.Initialize(quest);
    EXPECT_EQ(scaffold.Object().ActiveInTree(), isShown);
  }
}

TEST_F(Dressing, WhatWaitsForADeathShowsOnlyIfTheCreatureWasGoneAlready) {
  AsyncObjectSpawner &living = BoarSpawner({30, 0, 30}), &slain = BoarSpawner({}), &unused = BoarSpawner({});
  // Marks this creature as dead in the saved states before a frame has run, as if it had been
  // killed on an earlier visit.
  slain.States()[slain.Guid].State = true;
  unused.Object().SetActive(false);
  auto waitFor = [](AsyncObjectSpawner& spawner) -> SceneObject& {
    return Fit<DeactivateWhileHealthAlive>(Create("birds"), R"({"spawner": "it"})", {{"it", &spawner}}).Object();
  };
  SceneObject &forLiving = waitFor(living), &forSlain = waitFor(slain), &forUnused = waitFor(unused);
  Step(1);
  // This death happens while the object already waits for it, so it must stay hidden, unlike the
  // one whose creature was dead from the start.
  living.SpawnedInstance->Find<Health>()->Kill();
  Step(0.1);
  EXPECT_FALSE(forLiving.ActiveInTree());
  EXPECT_TRUE(forSlain.ActiveInTree());
  EXPECT_TRUE(forUnused.ActiveInTree());
}

TEST_F(Dressing, WhoIsSpawnedIntoAHiddenGroupIsHiddenWithIt) {
  AsyncObjectSpawner& spawner = BoarSpawner({30, 0, 30});
  auto& group = Fit<RenderersDisabler>(Create("walls"), R"({"spawnersToAddRenderers": ["it"]})", {{"it", &spawner}});
  // The group is hidden before the first frame, so the boar arrives when its renderers have to be
  // hidden at once.
  group.Deactivator.Activate("camera");
  Step(1);
  const auto renderers = spawner.SpawnedInstance->FindAllBelow<Renderer>(true);
  // The check for null passes over renderers that were destroyed since the list was made.
  auto shown = [&] { return std::ranges::count_if(renderers, [](auto one) { return one && one->Running(); }); };
  EXPECT_EQ(shown(), 0);
  group.Deactivator.TryDeactivate("camera");
  EXPECT_GT(shown(), 0);
}

TEST_F(Dressing, AQuestsPinShowsItsLatestTextsAndHidesByASavedFlag) {
  SceneObject& object = Create("Broken cart");
  // With this field set, the pin stays invisible until something holds its Activator, as "quest"
  // does below.
  auto& pin = Fit<GenericMapIndicatorPoint>(object, R"({"visibleOnlyWhenActivatorEnabled": true})");
  Fit<GenericMapIndicatorPointInfo>(object, R"({"indicator": "pin", "name": "Master/Open"})", {{"pin", &pin}});
  Fit<GenericMapIndicatorPointStateDeactivator>(
      object, R"({"indicator": "pin", "stateGuid": "mended", "deactivateWhenState": true})", {{"pin", &pin}});
  EXPECT_FALSE(pin.IsVisible());

  pin.Activator.Activate("quest");
  // The last entry of the list supplies the title, so a pushed one covers the "Open" that the info
  // part gave, and popping it brings that back.
  pin.InfoDataList.push_back(Make<GenericMapIndicatorPoint::InfoData>());
  pin.InfoDataList.back()->Title = {"Master", "Rest"};
  EXPECT_EQ(pin.Title().Resolve(), "Rest");
  pin.InfoDataList.pop_back();
  EXPECT_EQ(pin.Title().Resolve(), "Open");

  // No frame runs between the change and the question, so the pin has to follow the saved flag at
  // once, in both directions.
  for (bool isMended : {false, true, false}) {
    HeroSave().Progress.ObjectStates["mended"].State = isMended;
    EXPECT_EQ(pin.IsVisible(), !isMended);
  }
}

TEST_F(Dressing, PinnedPosesOutlastWhatTheirParentDoes) {
  Transform& cart = Create("cart").Tf();
  SceneObject &lamp = Create("lamp"), &driver = Create("driver");
  Fit<KeepRotation>(lamp, R"({"rotation": [0, 30, 0]})");
  Fit<KeepScaleLateUpdate>(lamp, R"({"localScale": [1, 2, 3]})");
  driver.Add<KeepUpVector>();
  // The parents are set only after the poses were pinned, and the cart turns after that, so the
  // pinned values cannot simply come from the parent.
  lamp.Tf().SetParent(&cart);
  driver.Tf().SetParent(&cart);
  cart.SetRotation(Quat::Euler(20, 100, 10));
  // The poses are restored during a frame; before it, the children have simply turned with the
  // cart.
  Step();
  EXPECT_LT(Angle(lamp.Tf().Rotation(), Quat::Euler(0, 30, 0)), 0.1f);
  EXPECT_EQ(lamp.Tf().LocalScale(), Vec3(1, 2, 3));
  // Of the cart's rotation the driver keeps the turn of 100 degrees, while the tilts of 20 and 10
  // are taken out. The lamp keeps none of it.
  EXPECT_LT(Angle(driver.Tf().Rotation(), Quat::Euler(0, 100, 0)), 0.1f);
}

TEST_F(Dressing, AnUnseenFloorLetsOneJarThroughAndTellsWhenItGoes) {
  SceneObject& floor = Box({20, 2, 20}, {6, 0.5f, 6});
  floor.Add<MeshRenderer>();
  floor.Add<HideRendererOnEnable>();
  SceneObject &held = Spawn("Carryable-OilJar", {19, 2.5f, 20}), &ignored = Spawn("Carryable-OilJar", {21, 2.5f, 20});
  // The rule names one pair of colliders, so the other jar, which starts at the same height, must
  // still land on the floor.
  Fit<IgnoreCollisionWith>(Create("rule"), R"({"self": ["floor"], "other": ["jar"]})",
                           {{"floor", floor.Find<Collider>().Get()}, {"jar", ignored.Find<Collider>().Get()}});
  Step(1.5);
  // The renderer is gone, but the collider has to remain, since it is what holds the first jar up.
  EXPECT_FALSE(floor.Find<Renderer>());
  EXPECT_GT(held.Tf().Position().Y, 2);
  EXPECT_LT(ignored.Tf().Position().Y, 1);

  int told = 0;
  floor.Add<OnDestroyCallback>().Destroyed.Add(&held, [&] { ++told; });
  floor.Destroy();
  // Destruction takes effect with the frame, so the callback is counted after a step.
  Step();
  EXPECT_EQ(told, 1);
}

TEST_F(Dressing, APitSparesWhoIsMarkedAndTakesTheHerosRevival) {
  SceneObject& pit = Create("pit");
  pit.Tf().SetPosition({20, 0, 20});
  pit.Add<BoxCollider>().SetSize({10, 4, 10});
  pit.Add<KillTrigger>();
  Health& plain = *Spawn("Enemy-Boar", {18, 0, 20}).Find<Health>();
  Health& marked = *Spawn("Enemy-Boar", {22, 0, 20}).Find<Health>();
  // The mark has to be there before the first step, in which the pit could already take the boar.
  marked.Object().Add<SkipKillTrigger>();
  Step(0.2);
  EXPECT_FALSE(plain.IsAlive());
  EXPECT_TRUE(marked.IsAlive());
  // A boar's death in the pit must leave the hero's revival alone; just his own death there
  // disables it.
  EXPECT_FALSE(Hero().ReviveDisabler.IsActive());
  Hero().Mover().Warp({20, 0, 17});
  Step(0.1);
  EXPECT_FALSE(Hero().Health()->IsAlive());
  EXPECT_TRUE(Hero().ReviveDisabler.IsActive());
}

TEST_F(Dressing, ARopesPictureAndItsTilingAreSetWithoutLosingEachOther) {
  SceneObject& rope = Spawn("Rope", {0, 5, 0});
  auto& look = *rope.Find<RopeLineRenderer>();
  auto& line = *rope.Find<LineRenderer>();
  PropertySet shifted;
  // The first two numbers are the tiling and the last two the offset. Setting the tiling to 8 and
  // 2 must keep the offset of 0.25 and 0.5 that was there before.
  shifted.Set("_MainTex_ST", Vec4{1, 1, 0.25f, 0.5f});
  line.Override(shifted);
  const auto hemp = Assets::Create<Texture>("hemp");
  look.SetTexture(hemp);
  look.SetTextureTiling({8, 2});
  // Both setters write to the overrides of the same line, so the later one must not drop what the
  // earlier one set.
  EXPECT_EQ(look.Texture(), hemp);
  EXPECT_EQ(line.Overrides()->Get<Vec4>("_MainTex_ST"), Vec4(8, 2, 0.25f, 0.5f));
}
