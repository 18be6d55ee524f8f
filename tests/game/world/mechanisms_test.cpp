// Mechanisms by themselves, even with bad data, or when objects are destroyed at the wrong moment.
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/light.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/serialized_time_span.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/equipment/spawned_equipment.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/props/cached_bounds.hpp"
#include "game/props/pressure_plate.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"
#include "game/world/mechanisms/env_torch.hpp"
#include "game/world/mechanisms/lever.hpp"
#include "game/world/mechanisms/pressure_plate_locks.hpp"
#include "game/world/mechanisms/sliding_gates.hpp"
#include "game/world/pulling/movable_crate_slot.hpp"
#include "game/world/ropes/rope_bridge.hpp"
#include "game/world/ropes/rope_simulator.hpp"
#include "game/world/statues/movable_statue_locker.hpp"
#include "game/world/statues/statue_gates_locks.hpp"
#include "game/world/statues/statue_trap.hpp"
#include "game/world/travel/mini_teleport_interactable.hpp"
#include "game/world/traversal/elevator.hpp"
#include "game/world/triggers/arena_character_trigger.hpp"
#include "game/world/triggers/kill_trigger.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct MechanismsTest : HeroTest {
  void SetUp() override {
    HeroTest::SetUp();
    Spawn("PopupOverlay");
  }

  // Initializes the room as a dungeon does, before anything in it wakes.
  static SceneObject& PlaceRoom(std::string_view room, std::string_view block, Vec3 position) {
    return Clone(Load<Template>(room)->Root(), Place::At(position), [&](SceneObject& copy) {
      // Each copy gets fresh guids for its parts, so two copies of one room do not share their
      // states. The block's guid comes from the text, so equal texts mean the same block.
      for (auto flag : copy.FindAllBelow<IBlockScopedGuid>()) flag->UseScopedGuid(Guid::New());
      copy.Find<IDungeonBlockInitializable>()->Initialize({.BlockGuid = Guid::FromText(block)});
    });
  }
};
}  // namespace

TEST(SerializedTimeSpan, AddsUpItsPartsAndSplitsTowardsZero) {
  SerializedTimeSpan typed;
  typed.Days = 1;
  typed.Hours = 30;
  // Hours may exceed a day: 1 day and 30 hours make 2 days and 6 hours.
  EXPECT_EQ(typed.Value(), TimeSpan(2, 6, 0, 0));
  const SerializedTimeSpan negative = TimeSpan::FromSeconds(-3660.9);
  // This is -1 h, -1 min and -0.9 s. The fraction is cut towards zero, so the seconds become 0 and
  // not -1.
  EXPECT_EQ(std::tuple(negative.Hours, negative.Minutes, negative.Seconds), std::tuple(-1, -1, 0));
  typed.Days = std::numeric_limits<int>::max();
  // So many days do not fit into a TimeSpan; the sum must throw instead of wrapping around.
  EXPECT_THROW(typed.Value(), std::out_of_range);
}

TEST_F(MechanismsTest, ACrateThatLiesOnItsSideStandsUpWhenHeTakesHoldOfIt) {
  constexpr Vec3 Middle{0, 0.55f, 0};
  for (const Vec3 lying : {Vec3{90, 0, 0}, {180, 0, 0}, {0, 30, 90}}) {
    const Quat rotation = Quat::Euler(lying);
    // The crate's origin is at its base, with the middle 0.55 above it. Subtracting the turned
    // middle puts the crate's middle 1.2 m before the hero however it lies: upside down, the
    // origin comes to a height of 1.1.
    SceneObject& crate = Spawn("HeavyCrate", Middle + Vec3{0, 0, 1.2f} - rotation * Middle, rotation);
    Step(0.5);
    Tap(Interact);
    ASSERT_TRUE(StepUntil([] { return Playing() == "Movement-Pull"; }, 4)) << Playing();
    // Upright means that its up axis points up and that the origin, its base, is back on the
    // ground.
    EXPECT_NEAR(crate.Tf().Up().Y, 1, 1e-3f);
    EXPECT_NEAR(crate.Tf().Position().Y, 0, 0.03f);
    const float before = crate.Tf().Position().Z;
    Push({0, 1});
    Step(2);
    EXPECT_GT(crate.Tf().Position().Z, before + 0.5f) << "he can push it";
    Push({});
    // Removed at once, so that this crate is not in the way of the next one, and then a new hero
    // replaces the one who is still pulling.
    crate.DestroyNow();
    SpawnHero();
    Step(0.5);
  }
}

TEST(MovableCrateSlot, TurnsACrateToTheNearestRightAngleWithoutStandingItUp) {
  const Quat slot = Quat::Euler(0, 10, 0);
  // The slot is turned by 10, so the seats are at 10, 100 and so on. From 50 it is 40 to the first
  // and 50 to the second; from 60 it is the other way round. The last crate lies on its side and
  // must stay so.
  const std::pair<Vec3, Vec3> cases[] = {
      {{0, 50, 0}, {0, 10, 0}}, {{0, 60, 0}, {0, 100, 0}}, {{0, 15, 85}, {0, 10, 90}}};
  for (auto [lying, seated] : cases)
    EXPECT_LT(Angle(MovableCrateSlot::FindClosestRotation(slot, Quat::Euler(lying)), Quat::Euler(seated)), 0.1f);
}

TEST_F(MechanismsTest, ABoxTurnsAndGrowsWithItsObjectButItsOffsetDoesNotGrow) {
  auto& box = Create("box").Add<CachedBounds>();
  // The turn lays the box's local z along the world's x. The size doubles to 2, 2, 8, but the
  // offset stays 1, so the center is at x 11 and the box reaches from x 7 to 15, and from -1 to 1
  // in y and z.
  box.Tf().SetPose({10, 0, 0}, Quat::Euler(0, 90, 0));
  box.Tf().SetLocalScale({2, 2, 2});
  box.LocalSize = {1, 1, 4};
  box.LocalOffset = {0, 0, 1};
  EXPECT_LT(Distance(box.Center(), {11, 0, 0}), 1e-4f);
  EXPECT_TRUE(box.IsContains({14.9f, 0.9f, 0.9f}));
  EXPECT_FALSE(box.IsContains({11, 0, 1.1f}));
  // Each coordinate is clamped to the box: 30 becomes 15, 0.5 is inside already, and -9 becomes
  // -1.
  EXPECT_LT(Distance(box.ClosestPoint({30, 0.5f, -9}), {15, 0.5f, -1}), 1e-4f);
  // The forward face lies at x 15 and its normal points along x, which makes the plane's distance
  // -15.
  EXPECT_NEAR(box.Plane_Forward().Distance, -15, 1e-4f);
  for (int i = 0; i < 20; ++i) EXPECT_TRUE(box.IsContains(box.RandomInside()));
}

TEST_F(MechanismsTest, AVolumeNoticesEveryWayOfLeavingIt) {
  SceneObject& volume = Create("volume");
  volume.Tf().SetPosition({30, 0, 30});
  volume.Add<BoxCollider>().SetSize({10, 6, 10});
  auto& trigger = volume.Add<ArenaCharacterTrigger>();
  int removed = 0;
  trigger.CharacterRemoved.Add(&trigger, [&](Ref<CharacterBase>) { ++removed; });

  // The first three ways do not carry the boar across the edge of the box, so the trigger has to
  // notice them by something other than its place.
  const std::function<void(SceneObject&)> ways[] = {[](SceneObject& boar) { boar.Find<Health>()->Kill(); },
                                                    [](SceneObject& boar) { boar.SetActive(false); },
                                                    [](SceneObject& boar) { boar.Destroy(); },
                                                    [](SceneObject& boar) {
                                                      boar.Tf().SetPosition({-30, 0, 30});
                                                    }};
  for (auto& leave : ways) {
    SceneObject& boar = Spawn("Enemy-Boar", {30, 0, 30});
    Step(0.2);
    // The test does not clear away the boar that was killed in the first round, so a count of one
    // also shows that a dead one is not taken in again.
    ASSERT_EQ(trigger.Characters().size(), 1u);
    EXPECT_TRUE(trigger.Activator.IsActive());
    leave(boar);
    Step(0.4);
    EXPECT_TRUE(trigger.Characters().empty());
    EXPECT_FALSE(trigger.Activator.IsActive());
    // Each departure must be told exactly once; the exchange also sets the counter back for the
    // next round.
    EXPECT_EQ(std::exchange(removed, 0), 1);
  }
}

TEST_F(MechanismsTest, APinWhoseNameIsTakenLeavesTheOtherAlone) {
  int changes = 0;
  auto& first = Create("Well").Add<GenericMapIndicatorPoint>();
  // Subscribed after the first pin exists, so the one expected change is the arrival of "Gate".
  // The second "Well" must cause none, neither when it is refused nor when it is disabled.
  GenericMapIndicatorPoint::InstancesChanged.Add(&first, [&] { ++changes; });
  Create("Gate").Add<GenericMapIndicatorPoint>();
  auto& second = Create("Well").Add<GenericMapIndicatorPoint>();
  EXPECT_EQ(TakeErrors().size(), 1u);
  second.SetEnabled(false);
  Step(0.1);
  // Disabling the refused pin must not remove the entry under the name they share, which belongs
  // to the first.
  EXPECT_EQ(GenericMapIndicatorPoint::Get("Well").Get(), &first);
  EXPECT_EQ(changes, 1);
}

TEST_F(MechanismsTest, APresetDressesAnEnemyAndScalesHimUnlessHisHealthIsGiven) {
  const auto preset = Assets::Create<EquipmentPreset>("veteran");
  // Level 3 lies halfway between 1 and 5. That gives a health scale of 2, halfway from 1 to 3, and
  // an experience scale of 3, halfway from 1 to 5.
  preset->HealthScale = Curve::Linear(1, 1, 5, 3);
  preset->ExperienceScale = Curve::Linear(1, 1, 5, 5);
  preset->RightArm_Items.Items = {{Load<WeaponData>("Item-Xiphos"), 1}};
  for (bool isHealthGiven : {false, true}) {
    SceneObject& satyr = Spawn("Enemy-Satyr", {30, 0, 30});
    // Read before Initialize, which applies the scale.
    const int before = satyr.Find<Health>()->MaxValue();
    SpawnOverrides overrides;
    overrides.Set({.Name = "preset", .Object = preset.Get()});
    overrides.Set({.Name = "level", .Int = 3});
    // The entry has a name but no number: its presence alone keeps the preset from scaling the
    // health. The experience is scaled all the same.
    if (isHealthGiven) overrides.Set({.Name = "health"});
    satyr.Find<RandomEquipment>()->Initialize(overrides);
    Step(0.1);
    EXPECT_EQ(satyr.Find<Health>()->Value(), isHealthGiven ? before : 2 * before);
    EXPECT_EQ(satyr.Find<AI>()->ExpScale.TryGetValue("override"), 3);
    EXPECT_EQ(satyr.Find<NpcEquipment>()->RightArm().Data()->AssetName(), "Item-Xiphos");
    satyr.Destroy();
  }
}

TEST_F(MechanismsTest, ALeverOfADungeonBlockKeepsItsStateThere) {
  const auto block = Make<ObjectStates<>>("block");
  Lever& lever = *Spawn("Lever", {0, 0, 1.5f}).Find<Lever>();
  // Set before the first step, so that the lever works with the states of the block and not with
  // those in the hero's save.
  lever.SetCache(block.Get());
  Step(0.2);
  // The lever is pushed on first and pulled off after that, so the second round depends on the
  // state that the first one left.
  for (auto [animation, isOn] : {std::pair("Labber_Push", true), std::pair("Labber_Pull_2", false)}) {
    Tap(Interact);
    EXPECT_TRUE(StepUntil([&] { return Playing() == animation; }));
    EXPECT_TRUE(StepUntil([&] { return lever.CanInteract(); }));
    EXPECT_EQ((*block)[lever.Guid()].State.Value(), isOn);
    // The hero's save must not learn of the lever, even while it is on.
    EXPECT_FALSE(HeroSave().Progress.ObjectStates[lever.Guid()].State.Value());
    Step(0.3);
  }
  Tap(Interact);
  Step(0.2);
  Hero().Health()->Kill();  // while the hero steps up to the lever
  // A use that is broken off by his death must release the lever again, and it must not have been
  // switched.
  EXPECT_TRUE(StepUntil([&] { return lever.CanInteract(); }));
  EXPECT_FALSE(lever.IsOn());
}

TEST_F(MechanismsTest, ATorchThatIsLitByDayDoesNotFlash) {
  const Ref<EnvTorch> torch = Spawn("Torch-ByHand", {20, 0, 20}).Find<EnvTorch>();
  const Ref<Light> light = torch->FindBelow<Light>(true);
  light->Range = 18;  // like that of a lighthouse; its flicker keeps to less than 10
  // The second round lights the torch again after it was put out, where a flash could come back.
  for (int time = 0; time < 2; ++time) {
    torch->Activate();
    // A flash may last a single frame, so the light is checked after each one. A range of 10 or
    // more would be the lamp's own, shown before the flicker has set it.
    for (int frame = 0; frame < 20; ++frame) {
      FrameLoop::Step();
      EXPECT_LT(light->Intensity, 1) << time << " " << frame;
      EXPECT_LT(light->Range, 10) << time << " " << frame;
    }
    // Makes sure that the torch burns at all; a dark one would pass the checks above as well.
    EXPECT_GT(light->Intensity, 0.1f);
    torch->Deactivate();
  }
}

TEST_F(MechanismsTest, AStrugglingElevatorDoesNotCreepAway) {
  SceneObject& elevator = Spawn("Elevator", {20, 0, 20});
  const Transform& platform = *elevator.Tf().FindChild("Platform");
  Step(1.1);
  const float jerk = platform.Position().Y;
  EXPECT_GT(jerk, 0.3f);
  // After eight spans of 3.4 s the platform must be at the same height to a centimetre. A gain of
  // just 2 mm in each would add up to 16 mm and fail.
  Step(3.4 * 8);
  EXPECT_NEAR(platform.Position().Y, jerk, 0.01f);
  // Once it is active, the same platform has to rise all the way, so the struggling has not
  // spoiled it.
  elevator.Find<Elevator>()->IsActive() = true;
  EXPECT_TRUE(StepUntil([&] { return platform.Position().Y > 11.9f; }));
}

TEST_F(MechanismsTest, ACarriedThingComesBackFromAPitAndGivesTheWeaponsBackWhenItIsDestroyed) {
  Wear("Item-Xiphos");
  SceneObject& pit = Create("pit");
  pit.SetLayer(Layers::Index("Ignore Raycast"));
  pit.Tf().SetPosition({20, 0, 20});
  pit.Add<BoxCollider>().SetSize({4, 4, 4});
  pit.Add<KillTrigger>();
  // The jar starts above the pit, whose box ends at a height of 2, and falls into it. It must then
  // turn up beside the hero, who stands far away.
  auto& jar = *Spawn("Carryable-OilJar", {20, 3, 20}).Find<CarryOverheadIntractable>();
  Step(2);
  EXPECT_LT(Distance(jar.Tf().Position(), Position()), 1);

  ASSERT_TRUE(Finish(jar.Grab(&Hero())));
  EXPECT_FALSE(Hero().Equipment().IsArmed());
  // The jar is destroyed in his hands instead of being put down, so nothing but its end can tell
  // the hero to take up his sword again.
  jar.Object().Destroy();
  Step(1.5);
  EXPECT_EQ(Playing(), "Movement-Armed");
}

TEST_F(MechanismsTest, OnALadderHeCannotDrawHisOtherWeaponsEither) {
  Wear("Item-Xiphos");
  // He switches away from the sword, so that the switch on the ladder would be the one that draws
  // it.
  Hero().Equipment().SwitchMainHand();
  Step(1.5);
  ASSERT_FALSE(Hero().Equipment().IsArmed());
  Spawn("Ladder", {0, 0, 1});
  Step(0.2);
  Tap(Interact);
  ASSERT_TRUE(StepUntil([&] { return Playing() == "Climb-Ladder-Idle"; }));
  Hero().Equipment().SwitchMainHand();
  Step(1.5);
  EXPECT_FALSE(Hero().Equipment().IsArmed());
  // Taking him off the ladder ends the climb. He is armed afterwards without being asked to switch
  // again.
  Hero().Mover().Warp({0, 0, -3});
  Step(1);
  EXPECT_TRUE(Hero().Equipment().IsArmed());
}

TEST_F(MechanismsTest, APlateStaysPressedForASecondAfterTheWeightHasGone) {
  PressurePlate& plate = *Spawn("Plate", {5, 0, 0}).Find<PressurePlate>();
  int releases = 0;
  plate.Deactivated.Add(&plate, [&] { ++releases; });
  // After 0.8 s the plate is still held, and he steps on it again before it lets go. After 1.5 s
  // it has let go, so the total over both rounds is one release.
  for (double away : {0.8, 1.5}) {
    Hero().Mover().Warp({5, 0.1f, 0});
    Step(0.5);
    EXPECT_TRUE(plate.IsTriggered() && plate.WasPressedByPlayer());
    Hero().Mover().Warp({});
    Step(away);
    EXPECT_EQ(releases, away > 1);
  }
}

TEST_F(MechanismsTest, OnlyTheSafePlateOfABlockHoldsItsGatesAndItIsTheSameAtEachVisit) {
  auto safeOne = [](SceneObject& room) {
    const auto plates = room.FindAllBelow<PressurePlate>();
    // Exactly one plate of the room differs from the rest by having OpenWhenActivated unset.
    EXPECT_EQ(std::ranges::count(plates, false, [](auto plate) { return plate->OpenWhenActivated; }), 1);
    return *std::ranges::find_if(plates, [](auto plate) { return !plate->OpenWhenActivated; });
  };
  SceneObject& room = PlaceRoom("Room-TrapPlates", "a block", {20, 0.02f, 0});
  // The same block at another place, as on a second visit. Local positions are compared because
  // the two rooms lie 40 m apart.
  SceneObject& again = PlaceRoom("Room-TrapPlates", "a block", {-20, 0.02f, 0});
  EXPECT_EQ(safeOne(room)->Tf().LocalPosition(), safeOne(again)->Tf().LocalPosition());
  Step(0.2);
  Hero().Mover().Warp(safeOne(room)->Tf().Position() + Vec3::Up * 0.1f);
  Step(0.5);
  EXPECT_TRUE(room.FindBelow<Gates>()->IsOpened());
  // Though both rooms have the same block, a plate works on the gates of its own room.
  EXPECT_FALSE(again.FindBelow<Gates>()->IsOpened());
}

TEST_F(MechanismsTest, OneStatueOfABlockIsTheTrapAndTheOthersOpenItsGates) {
  SceneObject& room = PlaceRoom("Trial-StatueTraps", "a block", {20, 0.02f, 0});
  int pits = 0, updates = 0;
  Ref<StatueTrap> live;
  Step(0.2);
  for (auto trap : room.FindAllBelow<StatueTrap>()) {
    trap->PitChanged.Add(trap.Get(), [&](bool) { ++pits; });
    RotateStatueGatesLock& lock = trap->RotateLock();
    // The enabled trap is remembered and left as it is. Each other statue is turned towards its
    // spot but 18 degrees off, which must still count.
    if (trap->IsEnabled)
      live = trap;
    else
      lock.Forward().SetRotation(Quat::Euler(0, 18, 0) * Quat::Look(lock.LookAt().LocalPosition()));
  }
  Step(1.5);
  EXPECT_TRUE(room.FindBelow<Gates>()->IsOpened());
  // Turning the harmless statues must not have opened a pit.
  EXPECT_EQ(pits, 0);

  live->RotateLock().Updated.Add(live.Get(), [&] { ++updates; });
  // One degree more than the 18 that were accepted above, so this must not count yet.
  live->RotateLock().Forward().SetRotation(Quat::Euler(0, 90 + 19, 0));
  Step(0.1);
  EXPECT_EQ(updates, 0);
  live->RotateLock().Forward().SetRotation(Quat::Euler(0, 90, 0));  // towards an impact spot, not the statue's own spot
  Step(1.5);
  // A pit opened and the lock was updated, each once, though the statue kept facing the spot for
  // 1.5 s.
  EXPECT_EQ(std::pair(pits, updates), std::pair(1, 1));
}

TEST_F(MechanismsTest, PiecesWithoutTheirDataAreRefusedAndDoNothing) {
  auto& statues = Create("statues").Add<StatueRotationTrapRandomizer>();
  statues.Initialize({});
  auto& rope = Create("rope").Add<RopeSimulator>();
  // A rope without points that is still told to start and simulate by itself: the step below must
  // get through this.
  rope.PointsCount = 0;
  rope.AutoInitOnStart = true;
  rope.AutoSimulate = true;
  auto& gate = Create("gate").Add<PressurePlatePoweredGate>();
  auto& bridge = Create("Span").Add<RopeBridge>();
  EXPECT_EQ(TakeErrors().size(), 1u);
  Step(0.1);
  EXPECT_FALSE(bridge.Enabled());
  Checker check;
  // Validate reports the missing data whether or not the piece logged an error when it was made:
  // four problems here, against one error above.
  for (const Component* piece : std::initializer_list<Component*>{&statues, &rope, &gate, &bridge})
    piece->Validate(check);
  EXPECT_EQ(check.Problems.size(), 4u);
}

TEST_F(MechanismsTest, ARopeHangsBetweenItsAnchorsAlsoWhenItGetsMorePoints) {
  auto& rope = *Spawn("Rope", {0, 5, 0}).Find<RopeSimulator>();
  // From 12 points the rope grows to 40 and then shrinks to 7, each time while it is already
  // hanging.
  for (int points : {12, 40, 7}) {
    rope.PointsCount = points;
    Step(1);
    // Compared exactly, since the ends are fixed to the anchors and do not swing like the points
    // between them.
    EXPECT_EQ(rope[0].NewPosition, rope.StartPoint().Position());
    EXPECT_EQ(rope[points - 1].NewPosition, rope.EndPoint().Position());
    EXPECT_NEAR(rope[points / 2].NewPosition.Y, 4.1f, 0.6f);
  }
}

TEST_F(MechanismsTest, ABridgeFarFromTheHeroSwingsOutAndSleeps) {
  RopeBridge& bridge = *Spawn("RopeBridge", {0, 5, 60}).Find<RopeBridge>();
  const Transform& plank = *bridge.Tf().Children()[14];
  const Vec3 rest = plank.Position();
  bridge.Kick(rest, 100, 0);
  Step(0.1);
  EXPECT_FALSE(bridge.IsAsleep());
  // The kick must be seen after a tenth of a second, but it may not throw the plank down by 0.8 m
  // or more.
  EXPECT_LT(plank.Position().Y, rest.Y - 0.2f);
  EXPECT_GT(plank.Position().Y, rest.Y - 0.8f);
  EXPECT_TRUE(StepUntil([&] { return bridge.IsAsleep(); }, 30));
  // The bridge may fall asleep only when the plank is back at rest; otherwise it would stay frozen
  // out of place.
  EXPECT_LT(Distance(plank.Position(), rest), 0.001f);
}

TEST_F(MechanismsTest, ASecondWaystoneNeedsTwoMetresAndTakesThePlaceOfTheFirst) {
  // The rounds build on each other. The first stone stands at 0; from 1.9 m a new one is refused
  // and the old one stays; from 2.1 m the new one is placed and the old one goes.
  for (auto [heroAt, stoneAt] : {std::pair(0.f, 0.f), std::pair(1.9f, 0.f), std::pair(2.1f, 2.1f)}) {
    Hero().Mover().Warp({heroAt, 0, 0});
    Step(0.1);
    Finish(MiniTeleportInteractable::TryPlaceNewTeleport());
    Step(0.1);
    const auto stones = Scenes::FindAll<MiniTeleportInteractable>();
    ASSERT_EQ(stones.size(), 1u);
    EXPECT_NEAR(stones[0]->Tf().Position().X, stoneAt, 0.01f);
  }
}

TEST_F(MechanismsTest, PropsThatAreKnockedAreHeardAndSoIsLootThatIsThrown) {
  Spawn("SoundManager");
  // Compares just the start of the name, so that any clip that begins with it will do.
  auto hears = [](std::string_view clip) {
    return std::ranges::any_of(Scenes::FindAll<SoundSource>(), [&](auto source) {
      return source->IsPlaying() && source->Clip->AssetName().starts_with(clip);
    });
  };
  Spawn("Crate", {0, 0, 5});
  SceneObject& stone = Create("stone");
  stone.Tf().SetPosition({0, 2, 5});
  stone.Add<SphereCollider>();
  stone.Add<RigidBody>();
  EXPECT_TRUE(StepUntil([&] { return hears("clip-step-wood"); }, 2));

  // Detached, the throw runs on by itself while the wait below steps the frames.
  Load<ItemData>("Item-Hide")->DropItem({2, 1, 0}, nullptr).Detach();
  EXPECT_TRUE(StepUntil([&] { return hears("clip-rustle"); }, 1));
}
