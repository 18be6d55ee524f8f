// The rooms of the crypt: on deep floors, when they are loaded again, and in another run.
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/dungeons/rooms/dungeon_ambush.hpp"
#include "game/dungeons/rooms/dungeon_barrier_puzzle.hpp"
#include "game/dungeons/rooms/secret/dungeon_secret_room.hpp"
#include "game/dungeons/rooms/shades/dungeon_shade.hpp"
#include "game/dungeons/rooms/shades/dungeon_shade_rite.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/statues/statue_gates_locks.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
// Loads single rooms again and again to see what they remember. Call EnterFloor before Place,
// which needs the block that it makes. Another Place in the same run stands for coming back to the
// room; another EnterFloor stands for a new run.
struct CryptRooms : DungeonHeroTest {
  void SetUp() override {
    DungeonHeroTest::SetUp();
    Spawn("PopupOverlay");
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Crypt-Dead");
    DungeonServices::Plans = &Played;
  }
  void EnterFloor(int floor) {
    Played.Enter({.Key = {floor, 1}});
    // The block is kept from run to run, so a room that forgets does so because of the new run and
    // not because its block is another one.
    if (!_block) _block = &PlaceBlock();
  }
  // Creates the piece as when the block's room is loaded. A second call loads the room anew.
  template <class T> T& Place(
      std::string_view piece, FunctionRef<void(SceneObject&)> prepare = [](SceneObject&) {}) {
    // The old room goes first, and every reference into it goes with it. Tests must take the new
    // piece from the result.
    if (_room) _room->DestroyNow();
    // The changes of `prepare` are made before the pieces are initialized, so they already see
    // them.
    _room = &Clone(Load<Template>(piece)->Root(), Place::At({0, 0, 25}), [&](SceneObject& copy) {
      prepare(copy);
      Initialize(copy, *_block);
    });
    Step(0.2);
    return *_room->FindBelow<T>();
  }
  // The fallen may still lie in the room, so those without life are left out.
  std::vector<Ref<AI>> TheLiving() const {
    auto all = _room->FindAllBelow<AI>();
    std::erase_if(all, [](auto ai) { return !ai->template Find<Health>()->IsAlive(); });
    return all;
  }

  PlayedStage Played;

 private:
  Ref<DungeonBlock> _block;
  Ref<SceneObject> _room;
};

void EnterRoomOf(DungeonAmbush& ambush) { ambush.FindBelow<GenericPlayerTrigger>()->Activator.Activate(&ambush); }
}  // namespace

TEST_F(CryptRooms, AnAmbushSendsNoMoreThanTheHeroCanFightAndEndsWithItsStatues) {
  EnterFloor(7);
  Ref<DungeonAmbush> ambush = &Place<DungeonAmbush>("Crypt-StatueAmbush");
  // Both lambdas hold `ambush` by reference and so follow it to each newly loaded room.
  auto statues = [&] { return ambush->FindAllBelow<RotateStatueGatesLock>(); };
  auto barriers = [&] { return ambush->Tf().FindChild("North barrier")->Object().ActiveSelf(); };
  const Quat start = statues()[0]->Forward().LocalRotation();
  EnterRoomOf(*ambush);
  EXPECT_TRUE(barriers());
  ASSERT_TRUE(StepUntil([&] { return TheLiving().size() == 4; }));
  // Four is the limit for the first wave: eight more seconds bring nobody. With three killed one
  // is left, and the next four make five.
  Step(8);
  EXPECT_EQ(TheLiving().size(), 4u);
  // The list is made anew in each turn, so its first entry is another living enemy each time.
  for (int i = 0; i < 3; ++i) TheLiving()[0]->Find<Health>()->Kill();
  Step();
  EXPECT_EQ(ambush->Alive(), 1);
  EXPECT_TRUE(StepUntil([&] { return TheLiving().size() == 5; }));

  // An unturned local rotation is the solution of a statue. One alone doesn't solve the room, and
  // its turn is lost when the room is loaded again.
  statues()[0]->Forward().SetLocalRotation(Quat());
  Step(0.1);
  EXPECT_FALSE(ambush->IsSolved());
  ambush = &Place<DungeonAmbush>("Crypt-StatueAmbush");
  EXPECT_EQ(statues()[0]->Forward().LocalRotation(), start) << "he has left before it was done";
  EXPECT_FALSE(barriers());

  EnterRoomOf(*ambush);
  for (const auto& statue : statues()) statue->Forward().SetLocalRotation(Quat());
  Step(0.1);
  EXPECT_TRUE(ambush->IsSolved());
  EXPECT_FALSE(barriers());
  // A solved ambush stays solved in this run, and entering it no longer raises the barriers. The
  // same floor entered as another run begins unsolved.
  ambush = &Place<DungeonAmbush>("Crypt-StatueAmbush");
  EXPECT_TRUE(ambush->IsSolved());
  EnterRoomOf(*ambush);
  EXPECT_FALSE(barriers());
  EnterFloor(7);
  EXPECT_FALSE(Place<DungeonAmbush>("Crypt-StatueAmbush").IsSolved());
}

TEST_F(CryptRooms, ABarrierKeepsItsDarkPylonsAndLetsGoOfTheOneThatWasHeld) {
  EnterFloor(5);
  Ref<DungeonBarrierPuzzle> barrier = &Place<DungeonBarrierPuzzle>("Trial-Barrier");
  barrier->ForceOff(0);
  EXPECT_TRUE(StepUntil([&] { return TheLiving().size() == 2; }, 4)) << "more of the dead, this deep down";
  barrier->BeginHold(1);
  EXPECT_FALSE(barrier->CanStart(2)) << "he has two hands";
  // The pylon put out before the reload stays dark and can't be started again. The hold on the
  // second had not ended, so that one is free.
  barrier = &Place<DungeonBarrierPuzzle>("Trial-Barrier");
  EXPECT_FALSE(barrier->CanStart(0));
  EXPECT_TRUE(barrier->CanStart(1));
  const auto guards = barrier->FindAllBelow<GenericPlayerTrigger>();
  const std::vector awake{guards[0]->Activator.IsActive(), guards[1]->Activator.IsActive(),
                          guards[2]->Activator.IsActive()};
  EXPECT_EQ(awake, (std::vector{true, true, false}));

  int told = 0;
  // Pylon 0 is still dark from before, so 1 and 2 complete the three. The listener is called just
  // when the last goes out, and putting that one out twice doesn't call it again.
  barrier->Updated.Add(barrier.Get(), [&] { ++told; });
  barrier->ForceOff(1);
  EXPECT_TRUE(barrier->HasTask());
  barrier->ForceOff(2);
  barrier->ForceOff(2);
  EXPECT_FALSE(barrier->HasTask());
  EXPECT_EQ(told, 1);
}

TEST_F(CryptRooms, OnlyTheHeroCatchesShadesAndTheyStayInTheirGrave) {
  // The counts fit one more shade for every three floors: 3 on floor 1, 3 + 1 on floor 4, 3 + 2 on
  // floor 7.
  const std::pair<int, int> cases[] = {{1, 3}, {4, 4}, {7, 5}};  // floor, shades
  for (auto [floor, count] : cases) {
    EnterFloor(floor);
    EXPECT_EQ(int(Place<DungeonShadeRite>("Trial-Unburied").FindAllBelow<DungeonShade>().size()), count);
  }
  // The loop ended on floor 7, so this is the same run with five shades.
  Ref<DungeonShadeRite> rite = &Place<DungeonShadeRite>("Trial-Unburied");
  const auto shade = rite->FindBelow<DungeonShade>();
  auto strike = [&](SceneObject& by) { shade->Find<Health>()->TakeDamage(500, DamageSource(&by, &by)); };
  strike(Create("Somebody"));
  EXPECT_FALSE(shade->IsCaught());
  // Two blows at one shade must count as one catch: five less one leaves the four expected below.
  strike(Hero().Object());
  strike(Hero().Object());
  EXPECT_TRUE(shade->IsCaught());
  Step(2);
  EXPECT_EQ(rite->FindAllBelow<DungeonShade>().size(), 4u);
  rite = &Place<DungeonShadeRite>("Trial-Unburied");
  EXPECT_EQ(rite->FindAllBelow<DungeonShade>().size(), 4u) << "it came back";
  for (const auto& one : rite->FindAllBelow<DungeonShade>()) one->Catch();
  Step(2);
  EXPECT_FALSE(rite->HasTask());
}

TEST_F(CryptRooms, NothingOfASecretRoomIsSeenBeforeItsWallIsGone) {
  EnterFloor(1);
  for (const std::string_view guid : {"a room", "another room", "a third room"}) {
    DungeonBlock& block = PlaceRoom("Crypt-Secret", {0, 0, 40});
    // The block gets its GUID before its scene wakes. Each of the three repeats the whole check in
    // a block of its own.
    block.Guid = Guid::FromText(guid);
    block.WakeUpScene();
    Finish(DungeonBlock::WaitForLoading());
    Step(0.2);
    auto countAll = [&] {
      std::pair seen{0, 0};  // the numbers of visible renderers and of lights that are on
      for (const auto& root : block.LoadedScene()->Roots()) {
        // A true condition adds one, so this counts the renderers that aren't kept out.
        for (const auto& renderer : root->FindAllBelow<Renderer>()) seen.first += !renderer->IsKeptOut;
        for (const auto& light : root->FindAllBelow<Light>()) seen.second += light->Enabled();
      }
      return seen;
    };
    const auto& floor = *block.LoadedScene()->Roots().front()->FindBelow<MeshRenderer>();
    // The floor is one mesh that ends at the closed wall and grows by more than five units along Z
    // when the wall opens. Its size therefore also shows whether the hidden part is given away.
    const float closed = floor.WorldBounds().Size().Z;
    const auto before = countAll();
    EXPECT_EQ(before.second, 0);
    for (const auto& root : block.LoadedScene()->Roots())
      if (const auto secret = root->FindBelow<DungeonSecretRoom>()) secret->ForceOpen();
    // Lights come on some time after the opening, so they are waited for before the renderers are
    // counted again.
    EXPECT_TRUE(StepUntil([&] { return countAll().second > 0; }, 3));
    EXPECT_GT(countAll().first, before.first + 5);
    EXPECT_GT(floor.WorldBounds().Size().Z, closed + 5);
    block.Object().DestroyNow();
  }
}
