// What a hero gives to the storage of all heroes is never in both save files, and never in neither.
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"
#include "tests/game/save/slots/two_devices.hpp"
#include "tests/support/failing_disk.hpp"

using namespace TwoDevices;

namespace {
struct Deals : testing::Test, World {
  ~Deals() override { Facade::Clear(); }

  void Start() {
    Phone.Start();
    Finish(Shared().ResolveGameOpenAsync());
    Facade::Storage = Phone.Slots->Storage;
    Facade::StorageFacade = Phone.Slots->StorageFacade;
  }
  void StartAfterAKill() {
    Phone.Kill();
    Start();
  }
  ILocalAutoSaver& Shared() const { return *Phone.Slots->StorageFacade->SharedStorage.LocalAutoSaver; }

  int Stored() const { return Phone.Slots->Storage->SharedStorage->StorageMaster.Capacity; }
  int Carried() const { return Phone.Hero().Inventory.Capacity; }
  void Store() {
    Phone.Hero().Inventory.Capacity -= 1;
    Phone.Slots->Storage->SharedStorage->StorageMaster.Capacity += 1;
  }
};
}  // namespace

TEST_F(Deals, StandInBothFilesOrInNoneWheneverTheGameOrTheDiskFails) {
  for (const auto fault : {FailingDisk::Kills, FailingDisk::Fails}) {
    Start();
    Phone.Hero().Inventory.Capacity = 100;
    Phone.Slots->Storage->SharedStorage->StorageMaster.Capacity = 100;
    ASSERT_TRUE(Phone.Local().SaveImmediate());
    int moments = 0, done = 0;
    FailingDisk::AtEveryChange(
        fault, [&] { StartAfterAKill(); },
        [&] {
          Store();
          Phone.Local().SaveImmediate();  // whichever of the two slots is saved, the other one is saved too
        },
        [&] {
          const int before = 200 - Stored();
          StartAfterAKill();
          EXPECT_EQ(Carried() + Stored(), 200) << "change " << moments;
          done += Carried() == before;
          ++moments;
        });
    EXPECT_GT(moments, 10);
    EXPECT_GT(done, 0);
    EXPECT_LT(done, moments);
    TakeErrors();
    TakeWarnings();
  }
}

TEST_F(Deals, AreRefusedWhileASideCannotBeSaved) {
  Start();
  EXPECT_TRUE(SaveDeal([&] { Store(); }));
  const int stored = Stored();
  {
    const FullDisk disk;
    EXPECT_TRUE(SaveDeal([&] { Store(); })) << "nobody knows yet, and neither file has changed";
    EXPECT_FALSE(Shared().SaveImmediate());
    EXPECT_FALSE(SaveDeal([&] { Store(); }));
  }
  EXPECT_EQ(Stored(), stored + 1);
  EXPECT_TRUE(SaveDeal([&] { Store(); })) << "there is room again";
  Shared().IsEnabled = false;
  EXPECT_FALSE(SaveDeal([&] { Store(); }));
  EXPECT_TRUE(IsHeroSaved());
  StartAfterAKill();
  EXPECT_EQ(Stored(), stored + 2);
  EXPECT_FALSE(TakeErrors().empty());
}
