// What a hero gives to the storage of all heroes, on two devices: each has both sides of the exchange or neither.
#include "engine/core/random.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "tests/game/save/slots/two_devices.hpp"

using namespace TwoDevices;

namespace {
// Starts from a cloud with the shared storage and two heroes, all of which the phone has taken.
// The chest and both inventories begin with a capacity of 100. A deal moves one from a hero to the
// chest, so the sum stays 300 as long as both sides of each deal arrive together.
struct Account : World {
  Account() {
    PutInCloud(ObservableTreeSerializer().ToJson(*Make<SharedStorage>(SharedStorage::Id)),
               StorageFacade::SharedSaveName);
    for (int hero : {0, 1}) {
      auto tree = Make<CharacterStorage>(CharacterStorage::IdOf(hero));
      tree->Inventory.Capacity = 100;
      tree->CloudServices.TotalPlayedTime = TimeSpan::FromHours(1);
      PutInCloud(ObservableTreeSerializer().ToJson(*tree), tree->Key());
    }
    Open(Phone);
    // Open asks the cloud only for the selected hero, so the other one is resolved here.
    Finish(Phone.Slots->StorageFacade->CharacterStorage[1].CloudAutoSaver->ResolveGameOpen());
    Chest(Phone).Capacity = 100;
    Upload(Phone, true, true);
  }

  static const SaveSlotFacade& Shared(const Device& device) { return device.Slots->StorageFacade->SharedStorage; }
  static StorageMaster& Chest(const Device& device) { return device.Slots->Storage->SharedStorage->StorageMaster; }

  // Starts the device as the game does.
  static void Open(Device& device) {
    device.Start();
    for (auto& saver : device.Slots->StorageFacade->LocalAutoSavers) Finish(saver->ResolveGameOpenAsync());
    Finish(Shared(device).CloudAutoSaver->ResolveGameOpen());
    Pass(0.5);
    // The selection is part of the shared storage, so it is read only after the cloud's copy of
    // that has been resolved.
    const int hero = device.Slots->Storage->SelectedIndex();
    Finish(device.Slots->StorageFacade->CharacterStorage[hero].CloudAutoSaver->ResolveGameOpen());
  }
  // Both sides change before the one save, so the disk doesn't get a state between them.
  static void Deal(Device& device) {
    device.Hero().Inventory.Capacity -= 1;
    Chest(device).Capacity += 1;
    device.Local().SaveImmediate();
  }
  // Uploads twice, since the first upload may only find another device's copy.
  static void Upload(Device& device, bool isSharedSent, bool isHeroSent) {
    const Line lost = [](Call) { return Fate{.IsLost = true}; };
    for (int i = 0; i < 2; ++i) {
      // A lost line for one of the two slots keeps its new copy on the phone, while the other may
      // get through.
      device.Connection = isSharedSent ? Line() : lost;
      Finish(Shared(device).CloudAutoSaver->ForceSave());
      device.Connection = isHeroSent ? Line() : lost;
      Finish(device.Cloud().ForceSave());
    }
    device.Connection = {};
  }
};
}  // namespace

TEST(CloudDeals, ReachTheOtherDeviceWholeOrNotAtAll) {
  for (bool isSharedSent : {true, false})
    for (bool isHeroSent : {true, false})
      for (bool isTabletNew : {true, false}) {
        SCOPED_TRACE(fmt::format("sent: shared {}, hero {}; new tablet: {}", isSharedSent, isHeroSent, isTabletNew));
        Account account;
        Device &phone = account.Phone, &tablet = account.Tablet;
        if (!isTabletNew) account.Open(tablet);
        tablet.Quit();
        phone.Play("deed", 0);
        Pass(60);
        account.Deal(phone);
        account.Upload(phone, isSharedSent, isHeroSent);
        phone.Kill();

        account.Open(tablet);
        const int stored = account.Chest(tablet).Capacity - 100;
        // One upload that gets through is enough to bring both sides: the chest then has 101 and
        // the hero 99. If neither does, they stay at 100 each.
        EXPECT_EQ(stored, isSharedSent || isHeroSent);
        EXPECT_EQ(tablet.Hero().Inventory.Capacity, 100 - stored);
        TakeErrors();
        TakeWarnings();
      }
}

namespace {
// One player goes from device to device over a bad line, and plays on wherever his progress has arrived.
class Journey : Account {
 public:
  explicit Journey(int seed) : _random(seed) {
    // The tablet opens over a good line; calls are lost and delayed only from here on.
    Open(Tablet);
    for (Device* device : {&Phone, &Tablet})
      device->Connection = [this](Call) { return Fate{Delay(), Delay(), Chance(0.1), Chance(0.1)}; };
  }
  int Arrivals = 0, Delays = 0;  // how often the other device had the latest progress, and how often not

  void Visit() {
    Device& device = Chance(0.5) ? Phone : Tablet;
    device.SetOnline(Chance(0.8));
    Open(device);
    auto& heroes = device.Slots->Storage->CharacterStorage;
    auto& shared = *device.Slots->Storage->SharedStorage;
    shared.PlayerCache.FirstGameOpenCache.Sessions += 1;
    const int hero = _random.Int(2);
    const SaveSlotFacade& slot = device.Slots->StorageFacade->CharacterStorage[hero];
    Finish(slot.CloudAutoSaver->ResolveGameOpen());

    // This holds for old progress as well as for the latest. A device with only one side of a deal
    // would have 299 or 301.
    EXPECT_EQ(Chest(device).Capacity + heroes[0]->Inventory.Capacity + heroes[1]->Inventory.Capacity, 300);
    // The latest progress is here if the chest shows all deals so far and both heroes have all
    // their deeds.
    const bool isHere = Chest(device).Capacity == 100 + _deals && DeedsOf(*heroes[0]).size() == _deeds[0] &&
                        DeedsOf(*heroes[1]).size() == _deeds[1];
    // Each turn ends with a local save, so the device that was played last must have everything,
    // whatever the line did.
    if (&device == _last)
      EXPECT_TRUE(isHere);
    else
      ++(isHere ? Arrivals : Delays);
    Pass(20 * _random.Real());
    if (isHere) shared.SelectedCharacterIndex = hero;
    for (auto& saver : {slot.CloudAutoSaver, Shared(device).CloudAutoSaver}) saver->SetInPlay(true);
    // Play goes on only from the latest progress. Otherwise the devices would each hold a part of
    // it, and the counts in _deals and _deeds would fit neither.
    for (int turn = isHere ? _random.Int(4) : 0; turn > 0; --turn) {
      _last = &device;
      heroes[hero]->Progress.ObjectStates[std::to_string(++_deeds[hero])].State = true;
      heroes[hero]->CloudServices.TotalPlayedTime += TimeSpan::FromMinutes(1 + 9 * _random.Real());
      Pass(30 * _random.Real());
      if (Chance(0.7)) {
        heroes[hero]->Inventory.Capacity -= 1;
        Chest(device).Capacity += 1;
        ++_deals;
      }
      slot.LocalAutoSaver->SaveImmediate();
      Shared(device).CloudAutoSaver->ForceSave().Detach();
      slot.CloudAutoSaver->ForceSave().Detach();
      Pass(3);
    }
    if (Chance(0.5)) slot.LocalAutoSaver->SaveImmediate();
    if (Chance(0.7)) device.Kill();  // otherwise it stays on, and may still upload while he plays on the other
  }

 private:
  bool Chance(double share) { return _random.Real() < share; }
  double Delay() { return Chance(0.1) ? 9 : 0; }

  RandomStream _random;
  // The device of the latest turn; a visit without a turn leaves it as it is.
  Device* _last = &Phone;
  int _deals = 0;
  size_t _deeds[2]{};
};
}  // namespace

// CLOUD_RUNS=1000 plays a thousand runs instead of a few.
TEST(CloudDeals, StayWholeOnAnyWayThroughTheDevices) {
  const char* wanted = std::getenv("CLOUD_RUNS");
  int arrivals = 0, delays = 0;
  for (int seed = 1; seed <= (wanted ? std::atoi(wanted) : 4) && !HasFailure(); ++seed) {
    SCOPED_TRACE(fmt::format("seed {}", seed));
    Journey journey(seed);
    for (int visit = 0; visit < 30 && !HasFailure(); ++visit) {
      journey.Visit();
      TakeErrors();
      TakeWarnings();
      TakeInfos();
    }
    arrivals += journey.Arrivals;
    delays += journey.Delays;
  }
  // Both must have happened, or the runs would have tried only one of the two cases that Visit
  // tells apart.
  EXPECT_GT(arrivals, 0);
  EXPECT_GT(delays, 0);
}

TEST(CloudDeals, AHeroWhoGaveAllAwayAndWasDeletedIsGoneEverywhere) {
  for (bool isPlayedOn : {false, true}) {
    SCOPED_TRACE(fmt::format("meanwhile played on the tablet: {}", isPlayedOn));
    Account account;
    Device &phone = account.Phone, &tablet = account.Tablet;
    account.Open(tablet);
    if (isPlayedOn) tablet.Play("on the tablet", 1);
    tablet.Quit();
    account.Deal(phone);
    Finish(DeleteCharacter(phone.Slots->StorageFacade, &phone.Hero()));
    // Only the shared storage gets through, so the tablet has to learn of the deal and the
    // deletion without an upload of the hero's slot.
    account.Upload(phone, true, false);
    phone.Kill();

    account.Open(tablet);
    EXPECT_EQ(account.Chest(tablet).Capacity, 101);
    // The chest keeps what the hero gave in both cases. An unplayed hero is gone, and a new one
    // with a capacity of 50 stands in his place. If the tablet has played on, its progress stays
    // and keeps its 100.
    EXPECT_EQ(tablet.Hero().Inventory.Capacity, isPlayedOn ? 100 : 50);
    TakeErrors();
    TakeWarnings();
  }
}
