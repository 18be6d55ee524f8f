// What the hero wears, and the windows that change it.
#include "engine/camera/camera.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/rendering.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/effects/main_light.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/platform/ads/ad_providers.hpp"
#include "game/ui/kit/loading/model_preview.hpp"
#include "game/ui/windows/items/equipment/equipment_compare.hpp"
#include "game/ui/windows/items/equipment/ui_inventory_slot.hpp"
#include "game/ui/windows/items/equipment/window_equipment.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details.hpp"
#include "game/world/views/mini_camera.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"
#include "tests/support/scripted_clients.hpp"

// Putting another helmet into the slot of a cursed one raises a question. Cancelling must leave
// the cursed one worn, and only a yes destroys it and lets the other take its place.
TEST_F(ItemWindows, ACursedItemLeavesItsSlotOnlyByBeingSalvaged) {
  const auto cursed = Wear("Item-BronzeHelmet"), other = Carry("Item-BronzeHelmet");
  *cursed->IsCursed() = true;
  Open(WindowOf<Window_Inventory>);
  Click(*other);
  Click("Equip");
  Click("singleSlot");
  Click("cancel");
  EXPECT_TRUE(ItemFlags::IsEquipped(*cursed));
  Click("singleSlot");
  Click("yes");
  EXPECT_TRUE(ItemFlags::IsEquipped(*other));
  // Worn pieces count towards the capacity too, so 1 means that the cursed helmet is gone and has
  // not just moved to the bag.
  EXPECT_EQ(HeroSave().Inventory.UsedCapacity(), 1);
}

TEST_F(ItemWindows, TheEquipmentWindowMovesAWeaponToAnotherSlot) {
  const auto first = Wear("Item-Xiphos"), second = Carry("Item-Xiphos");
  Carry("Item-BronzeHelmet");
  PlayerEquipment& hero = Hero().Equipment();
  hero.RightArm2().Equip(second);
  *first->Durability() = 0.5f;
  const auto window = Open(WindowOf<Window_Equipment>);
  EXPECT_TRUE(Ui.Has("mainWeapon/repairRewardedButton") && !Ui.Has("mainWeapon2/repairRewardedButton"));
  Click("mainWeapon2");
  // The list is narrowed to what fits the chosen slot, so both swords appear and the carried
  // bronze helmet does not.
  EXPECT_EQ(Listed(), (Texts{"Item-Xiphos", "Item-Xiphos"}));
  EXPECT_TRUE(Ui.Find("helmet").Find<UIInventorySlot>()->IsDimmed());
  EXPECT_TRUE(Ui.Has("Deequip"));
  Click(*first);
  Click("Equip");
  // The first sword was worn in the other hand. Equipping it here has to empty that slot as well,
  // or one item would sit in two slots at once.
  EXPECT_EQ(hero.RightArm2().Item()->Guid(), first->Guid());
  EXPECT_FALSE(hero.RightArm().Item());

  Back();
  // Back undoes one layer at a time: the first closes the slot selection and the second the
  // window. The reference turns false once the window is destroyed, so it is tested before it is
  // followed.
  ASSERT_TRUE(window && !window->IsSlotSelectionOpen());
  Back();
  EXPECT_FALSE(window);
}

TEST_F(ItemWindows, AHastyPressOfTheGamepadSalvagesNothingCursed) {
  const auto cursed = Wear("Item-BronzeHelmet");
  *cursed->IsCursed() = true;
  Open(WindowOf<Window_Inventory>);
  Press(PadControl::ButtonSouth);
  Press(PadControl::ButtonSouth);
  ASSERT_TRUE(Ui.Has("SalvageCursedItemConfirmation/yes"));
  // This third press reaches the open confirmation, as it would from a player who keeps tapping,
  // and must not count as a yes. The helmet is the hero's one piece, so a used capacity of 1
  // proves that it survived.
  Press(PadControl::ButtonSouth);
  EXPECT_EQ(HeroSave().Inventory.UsedCapacity(), 1);
}

TEST_F(ItemWindows, TheBagOffersTheSlotsThatTakeAnItem) {
  const auto bow = Carry("Item-HuntingBow"), ring = Carry("Item-CopperRing");
  const auto pendant = Own(Define<EquipmentData>("Amulet", R"({"itemCategory": "Pendant"})"));
  PlayerEquipment& hero = Hero().Equipment();
  Open(WindowOf<Window_Inventory>);
  Click(*bow);
  Click("Equip");
  Click("rightArm2");
  EXPECT_FALSE(hero.RightArm2().Item()) << "a bow is held in the left hand";
  // The refused click on the right hand leaves the choice of slots open, so the left hand can be
  // clicked without pressing Equip again.
  Click("leftArm2");
  Click(*ring);
  Click("Equip");
  Click("ringSlot2");
  Click(*pendant);
  Click("Equip");
  Click("singleSlot");
  EXPECT_EQ(hero.LeftArm2().Data().Get(), bow->Data().Get());
  EXPECT_EQ(hero.Ring2().Data().Get(), ring->Data().Get());
  EXPECT_EQ(hero.Pendant().Data().Get(), pendant->Data().Get());
  EXPECT_TRUE(Ui.Has("Deequip"));
}

TEST_F(ItemWindows, AWatchedAdRepairsWhatIsWornDown) {
  const auto sword = Wear("Item-Xiphos");
  StartServices();
  // One round wears the sword down, loads an ad of its own and presses the button in the window
  // that is already open. The repair arrives only after the ad, hence the wait for full
  // durability; then the button must be gone. The closing Back leaves the screen free for the next
  // window.
  auto repairBy = [&](std::string_view button) {
    *sword->Durability() = 0.3f;
    Finish(Facade::RewardedAdProvider->LoadAd());
    Step(1);
    Click(button);
    EXPECT_TRUE(StepUntil([&] { return sword->Durability()->Value() == 1; })) << button;
    Step(Animation);
    EXPECT_FALSE(Ui.Has(button));
    Back();
  };
  *sword->Durability() = 0.3f;
  Open(WindowOf<Window_Inventory>);
  repairBy("Inventory/Repair");
  Open(WindowOf<Window_Equipment>);
  repairBy("mainWeapon/repairRewardedButton");
  // Each of the two repairs sends an event of its own and one for the watched ad. The count must
  // be exactly 1, so an event sent twice fails as well as a missing one. For a slot, the detail
  // joins slot and item with a colon.
  for (const Recorded& event :
       std::vector<Recorded>{{"RepairInventory_Rewarded", {{"itemName", "Item-Xiphos"}}},
                             {"Rewarded_Watched", {{"placement", "RepairInventory"}, {"detail", "Item-Xiphos"}}},
                             {"RepairSlot_Rewarded", {{"slot", "RightArm"}, {"itemName", "Item-Xiphos"}}},
                             {"Rewarded_Watched", {{"placement", "RepairSlot"}, {"detail", "RightArm:Item-Xiphos"}}}})
    EXPECT_EQ(std::ranges::count(SentEvents(), event), 1) << event.Name;
}

TEST_F(ItemWindows, WhatWasMendedInItsOwnWindowIsNoLongerOfferedARepair) {
  const auto sword = Wear("Item-Xiphos");
  // An ASSERT inside this lambda leaves just the lambda, not the test, so a failure in the first
  // window does not keep the second from being tried.
  auto mendInDetailsOf = [&](std::string window) {
    *sword->Durability() = 0.3f;
    Click(*sword);
    ASSERT_TRUE(Ui.Has(window + "/Repair"));
    UiEvents::Current()->Select(&Ui.Find(window + "/Details"));
    Press(PadControl::ButtonSouth);
    ASSERT_TRUE(Ui.Has("EquipmentDetails"));
    *sword->Durability() = 1;
    // The sword was made whole while the details lay on top, so closing them has to refresh the
    // window below. Its Repair button goes, and the focus must return to the Details button that
    // opened them.
    Press(PadControl::ButtonEast);
    EXPECT_FALSE(Ui.Has(window + "/Repair")) << window;
    EXPECT_EQ(Focus() ? Focus()->Path() : "none", Ui.Find(window + "/Details").Path());
  };
  Open(WindowOf<Window_Inventory>);
  mendInDetailsOf("Inventory");
  Back();
  Open(WindowOf<Window_Equipment>);
  Click("mainWeapon");
  mendInDetailsOf("Equipment");
}

TEST_F(ItemWindows, TheComparisonFollowsTheSlotAndLeavesWithTheSelection) {
  const auto worn = Wear("Item-Xiphos"), other = Carry("Item-SatyrBlade");
  const auto compare = Open(WindowOf<Window_Equipment>)->FindBelow<EquipmentCompare>(true);
  Click("mainWeapon");
  Ui.Click("compare");
  Click("compare");
  EXPECT_FALSE(compare->IsPanelActive() || Ui.Has("dim")) << "a second tap turns it round";

  Click("compare");
  // Opening the slot selects the sword that is worn in it, so at first the comparison has the same
  // item on both sides and says so.
  EXPECT_TRUE(Ui.Has("sameItem"));
  Click(*other);
  EXPECT_FALSE(Ui.Has("sameItem"));
  EXPECT_EQ(Ui.Read("wornDetails/itemName"), worn->ModifiedName().Resolve());
  Click("Equip");
  // The worn side follows the slot and not the item it showed at first: after Equip it names the
  // other sword, and after Deequip it reports an empty slot.
  EXPECT_EQ(Ui.Read("wornDetails/itemName"), other->ModifiedName().Resolve());
  Click("Deequip");
  EXPECT_TRUE(Ui.Has("emptySlot"));

  Click("leaveSelection");
  Click("helmet");
  EXPECT_FALSE(compare->IsPanelActive() || Ui.Has("dim"));
  EXPECT_EQ(Ui.Read("compare/label"), "Compare");
}

TEST_F(ItemWindows, AGamepadComesBackToItsSlotAlsoFromTheComparison) {
  Wear("Item-Xiphos");
  Wear("Item-BronzeHelmet");
  Open(WindowOf<Window_Equipment>);
  for (int row = 0; row < 2; ++row) Press(PadControl::DpadDown);
  const SceneObject* helmet = &Ui.Find("helmet");
  ASSERT_EQ(Focus(), helmet);
  // A single press of East has to lead back to the helmet slot in both rounds, so with the
  // comparison open it may not close the comparison alone.
  for (bool compares : {false, true}) {
    Press(PadControl::ButtonSouth);
    if (compares) Press(PadControl::ButtonNorth);
    Press(PadControl::ButtonEast);
    EXPECT_EQ(Focus(), helmet) << compares;
  }
}

TEST_F(ItemWindows, TheHeroIsFilmedInHisOwnLightAndWithoutHisAllies) {
  SceneObject& sky = Create("sun");
  Light& sun = sky.Add<Light>();
  Configure(sky.Add<MainLight>(), R"({"light": "sun"})", {{"sun", &sun}});
  AI& ally = *Spawn("Enemy-Boar", {0, 0, 3}).Find<AI>();
  ally.SetFaction(Faction::Humans);
  const auto hide = ally.FindBelow<Renderer>();
  const MiniCamera& film = *Facade::MiniCamera;
  EXPECT_FALSE(film.Texture());

  Open(WindowOf<Window_Equipment>);
  const Vec3 start = film.Tf().LocalPosition();
  EXPECT_TRUE(film.Texture() && Ui.Find("heroPicture").Find<UiRawImage>()->Shown() == film.Texture());
  EXPECT_FALSE(hide->Enabled());
  // The lights are swapped just while the small camera draws: the sun goes off and the camera's
  // own light on, and the end of the drawing turns both back. Other cameras therefore keep the
  // sun.
  Render::CameraBegins.Raise(*film.Find<Camera>());
  EXPECT_TRUE(!sun.Enabled() && film.FindBelow<Light>()->Enabled());
  Render::CameraEnded.Raise(*film.Find<Camera>());
  EXPECT_TRUE(sun.Enabled() && !film.FindBelow<Light>()->Enabled());
  // A drag of 180 across the picture is half a turn about the hero, which negates X and Z and
  // leaves the height. The tolerance absorbs the rounding of the rotation.
  Ui.Drag("heroPicture", {180, 0}, 5);
  EXPECT_LT(Distance(film.Tf().LocalPosition(), Vec3{-start.X, start.Y, -start.Z}), 0.01f);

  Back();
  EXPECT_TRUE(hide->Enabled() && !film.Texture());
  // Opening the window again starts from the first view, so the turn made by dragging is not kept.
  Open(WindowOf<Window_Equipment>);
  EXPECT_EQ(film.Tf().LocalPosition(), start);
}

TEST_F(ItemWindows, WhatStandsBetweenTheCameraAndTheHeroIsLeftOutOfHisPicture) {
  const Transform& hero = Hero().Tf();
  auto wallAt = [&](float ahead) {
    return Spawn("Scenery-PrecinctWall", hero.Position() + hero.Forward() * ahead, hero.Rotation()).Find<Renderer>();
  };
  // The camera starts in front of the hero, so the wall ahead of him is in the way and the one
  // behind is background. After half a turn the two change places, which shows that the choice
  // follows the camera.
  const auto before = wallAt(0.9f), behind = wallAt(-0.9f);
  const auto enemy = Spawn("Enemy-Boar", hero.Position() + hero.Forward() * 2).FindBelow<Renderer>();
  const auto window = Open(WindowOf<Window_Equipment>);
  auto isLeftOut = [](Ref<Renderer> renderer) {
    return Facade::MiniCamera->Find<Camera>()->LeavesOut(*renderer, renderer->WorldBounds());
  };
  EXPECT_TRUE(isLeftOut(before) && isLeftOut(enemy));
  EXPECT_FALSE(isLeftOut(behind) || isLeftOut(Hero().FindBelow<Renderer>()));
  Ui.Drag("heroPicture", {180, 0}, 5);
  EXPECT_TRUE(!isLeftOut(before) && isLeftOut(behind));

  window->Object().Destroy();  // as when the window's scene is unloaded
  Step();
  // The texture has to be released when the window is destroyed too, and not just when it is
  // closed by Back.
  EXPECT_FALSE(Facade::MiniCamera->Texture());
}

TEST_F(ItemWindows, EveryPieceOfEquipmentHasAModelToLookAt) {
  for (auto& data : Facade::Items) {
    if (!As<EquipmentData>(&*data)) continue;
    const auto window = Open(WindowOf<Window_EquipmentDetails>);
    window->Initialize(Make<ItemDataAsInventoryItem>(&*data));
    Step(0.1);
    // A height above zero shows that a model was loaded and measured; the short step before gives
    // it time to appear. Rings are the one kind of equipment without a repair tab.
    EXPECT_GT(Scenes::FindAll<ModelPreview>().back()->HalfHeight(), 0) << data->AssetName();
    EXPECT_EQ(Ui.Has("repairTab"), !As<RingData>(&*data)) << data->AssetName();
    Back();
  }
}
