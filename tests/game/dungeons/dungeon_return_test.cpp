#include "game/dungeons/launcher/dungeon_return.hpp"

#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/storage.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct Door : Component, IDungeonDoor {
  Ref<DungeonSettings> To;
  Ref<DungeonSettings> Dungeon() const override { return To; }
  const Transform& ReturnAnchor() const override { return Tf(); }
};

struct DungeonReturnTest : GameTest {
  Ptr<DungeonSettings> Crypt;

  void SetUp() override {
    GameTest::SetUp();
    Crypt = Load<DungeonSettings>("Dungeon-Crypt");
  }
  Door& MakeDoor(Vec3 position) {
    auto& door = Create("door").Add<Door>();
    door.To = Crypt;
    door.Tf().SetPosition(position);
    door.Tf().SetRotation(Quat::Euler(0, 90, 0));
    DungeonReturn::RegisterDoor(&door);
    return door;
  }
};

TEST_F(DungeonReturnTest, AHeroComesOutWhereHeWentInDuringThisLaunchAlone) {
  Door& old = MakeDoor({5, 0, 0});
  MakeDoor({1, 2, 3});
  DungeonReturn::UnregisterDoor(&old);  // does nothing: the second door has already replaced it
  DungeonReturn::Capture(Crypt);
  const auto point = DungeonReturn::TryGetThisLaunch();
  ASSERT_TRUE(point);
  EXPECT_EQ(point->DungeonGuid, Crypt->Guid.ToString());
  EXPECT_EQ((Vec3{point->X, point->Y, point->Z}), (Vec3{1, 2, 3}));
  EXPECT_NEAR(point->YawDegrees, 90, 0.01);

  Facade::Storage->SelectCharacter(*Facade::Storage->CharacterStorage[1]);
  EXPECT_FALSE(DungeonReturn::TryGetThisLaunch()) << "another hero didn't go in";
  Facade::Storage->SelectCharacter(*Facade::Storage->CharacterStorage[0]);
  EXPECT_FALSE(DungeonReturn::TryGetThisLaunch());
}

TEST_F(DungeonReturnTest, AGuardComesBeforeTheKey) {
  using enum DungeonDoorLock;
  EXPECT_EQ(DungeonDoors::LockOf(true, false, false, true), Guarded);
  EXPECT_EQ(DungeonDoors::LockOf(true, true, false, true), NoKey);
  EXPECT_EQ(DungeonDoors::LockOf(false, false, true, false), DungeonsOff);
  EXPECT_EQ(DungeonDoors::LockOf(true, true, true, true), None);
  EXPECT_EQ(DungeonDoors::LockOf(Crypt, false), NoKey);
  EXPECT_EQ(DungeonDoors::OfMarker(Crypt->DoorMarker), Ref<DungeonSettings>(Crypt));
  EXPECT_FALSE(DungeonDoors::OfMarker(""));
}
}  // namespace
