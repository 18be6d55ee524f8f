// The HUD over the real hero.
#include "engine/input/key_labels.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/combat/health/elemental_health.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/hud/durability/equipment_durability_notification.hpp"
#include "game/ui/windows/hud/progress/ui_experience_level.hpp"
#include "tests/allocations.hpp"
#include "tests/game/support/hero_test.hpp"

class Window_QuickMenu;

namespace {
using Device = InputDeviceChangeHandler::DebugInputType;

struct Lever : SingleInteractable {
  int Pulls = 0;
  bool CanInteract() const override { return true; }
  void Interact(IInteraction&, PlayerInteractor&) override { ++Pulls; }
};

struct Hud : HeroTest {
  void SetUp() override {
    HeroTest::SetUp();
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    Ui.Screen(1920, 1080);
    Spawn("Hud");
    Step(0.1);
  }
  static Lever& PlaceLever() {
    SceneObject& object = Create("lever");
    object.Tf().SetPosition({0, 0.5f, 0.5f});
    object.Add<SphereCollider>().SetTrigger(true);
    return object.Add<Lever>();
  }
  static ExperienceLevel& Level() { return HeroSave().Progress.Player.Level; }
  UiDriver Ui;
};
}  // namespace

TEST_F(Hud, TheHintNamesTheControlOfTheDeviceInUseAndTheRowCanBeClicked) {
  Lever& lever = PlaceLever();
  Step(0.1);
  EXPECT_EQ(Ui.Read("interactionsContent/inputHints/letters"), "F");
  KeyLabels::OfSystem = [](Key key) -> std::string { return key == Key::F ? "Ж" : ""; };
  KeyLabels::Changed.Raise();
  EXPECT_EQ(Ui.Read("interactionsContent/inputHints/letters"), "Ж");
  KeyLabels::OfSystem = nullptr;
  InputDeviceChangeHandler::SetCurrentDebugInputType(Device::Gamepad);
  auto glyph = [&] { return Ui.Find("interactionsContent/inputHints/picture").Find<UiImage>()->Shown()->AssetName(); };
  EXPECT_EQ(glyph(), "pad-x");
  SharedSave().Settings.GamepadIcons = GamepadIconsPreset::GamepadIconsPlayStation;
  EXPECT_EQ(glyph(), "pad-square");
  EXPECT_FALSE(Ui.Has("openInventory/cap"));  // no button of a gamepad opens the inventory
  InputDeviceChangeHandler::SetCurrentDebugInputType(Device::Touch);
  EXPECT_TRUE(Ui.Has("interactionsContent/inputHints/picture"));

  Ui.Click("interactionsContent/interactionPresenter");
  EXPECT_EQ(lever.Pulls, 1);
  lever.Object().Destroy();
  Step(0.1);
  EXPECT_FALSE(Ui.Has("interactionsContent/interactionPresenter"));
}

TEST_F(Hud, TheSelectedOfManyInteractionsStaysInView) {
  for (int i = 0; i < 7; ++i) PlaceLever();
  Step(0.1);
  const Rect view = Ui.Find("interactions").Find<UiRect>()->ScreenRect();
  for (int i = 0; i < 7; ++i) {
    const Rect row = Ui.Find("interactionsContent/inputHintsScroll").Find<UiRect>()->ScreenRect();
    EXPECT_TRUE(row.Min.Y >= view.Min.Y && row.Max.Y <= view.Max.Y) << i;
    EXPECT_FALSE(Ui.Has("interactionsContent/inputHints"));
    Hero().Interactor().ScrollDown();
    Step();
  }
}

TEST_F(Hud, ATapCountsEvenIfTheListGrowsUnderTheFinger) {
  const Lever& first = PlaceLever();
  for (int i = 1; i < 7; ++i) PlaceLever();
  Step(0.1);
  const Vec2 place = Ui.PlaceOf("interactionsContent/interactionPresenter");
  Ui.QueuePointer(place, true);
  Step();
  PlaceLever();
  Step(0.1);
  Ui.QueuePointer(place, false);
  Step();
  EXPECT_EQ(first.Pulls, 1);
}

TEST_F(Hud, LevelAndButtonsFollowTheSave) {
  Level().Experience = Level().CalculateExperience(5) - 1;
  EXPECT_FALSE(Ui.Has("openMasteries") || Ui.Has("openMap") || Ui.Has("corner/teleport"));
  Level().Experience += 8;
  HeroSave().Progress.ActiveFountain.Fountain = Guid::New();
  EXPECT_TRUE(Ui.Has("openMasteries") && Ui.Has("openMap"));
  EXPECT_EQ(Ui.Read("hero/level"), "Level 5 / 10");
  EXPECT_TRUE(Ui.Read("hero/expPercent").starts_with("7/"));
  EXPECT_FALSE(Ui.Has("hero/ascend"));

  Level().Experience = Level().CalculateExperience(10);
  EXPECT_TRUE(Ui.Has("hero/ascend"));
  Level().AscendingLevel = 2;
  Step();
  Ui.Click("hero/ascendPreview");
  EXPECT_TRUE(Ui.Has("hero/tooltip"));
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
}

TEST_F(Hud, ChangesOfGoldAddUpWhileThePopupShows) {
  auto& gold = HeroSave().Wallet[CurrencyType::Gold].Amount;
  const Ref<UiText> popup = Ui.Find("gold/popup").Find<UiText>();
  EXPECT_FALSE(popup->Enabled());
  gold = 1234567;
  EXPECT_EQ(Ui.Read("gold/label"), "1,234,567");
  Step(2.1);
  EXPECT_FALSE(popup->Enabled());
  gold -= 50;
  Step(1.5);
  EXPECT_EQ(popup->Text(), "-50");
  gold += 120;
  Step(1.5);
  EXPECT_EQ(popup->Text(), "+70");
  EXPECT_TRUE(popup->Enabled());
}

TEST_F(Hud, WearIsShownForTheItemInTheSlot) {
  using Warning = EquipmentDurabilityNotification;
  const Ref<UiImage> icon = Ui.Find("wear/helmet/icon").Find<UiImage>();
  const auto helmet = Wear("Item-BronzeHelmet");
  *helmet->Durability() = 0.31f;
  EXPECT_FALSE(icon->Enabled());
  *helmet->Durability() = 0.3f;
  EXPECT_TRUE(icon->Enabled() && icon->Tint() == Warning::WornColor);
  *helmet->Durability() = 0;
  EXPECT_EQ(icon->Tint(), Warning::BrokenColor);
  Hero().Equipment().Head().Equip(nullptr);
  Step(0.1);
  *helmet->Durability() = 0.2f;
  EXPECT_FALSE(icon->Enabled());
}

TEST_F(Hud, AStatusIsShownBuildingUpThenRunningOutThenNoMore) {
  Hero().Health()->SetImmortal(true);
  ADot& fire = Hero().Implementation(IFlammable{});
  EXPECT_TRUE(Ui.Find("statuses").FindAllBelow<UiText>().empty());
  fire.TryStart(3, 5, 4);
  EXPECT_EQ(Ui.Read("Fire/remainingActiveTime"), "9 / 30");
  EXPECT_FLOAT_EQ(Ui.Find("Fire/slider").Find<UiImage>()->Fill(), 0.3f);

  fire.TryStart(30, 5, 4);
  Step(1.5);
  Hero().Find<FireHealth>()->Heal(1);  // as the pool does by itself
  EXPECT_EQ(Ui.Read("Fire/remainingActiveTime"), "2.5 x 12.5");
  EXPECT_TRUE(Ui.Has("Fire/active") && !Ui.Has("Fire/inactive"));
  Step(2.6);
  EXPECT_FALSE(Ui.Has("statuses/Fire"));

  Hero().Implementation(IWet{}).TryStart(0, 0, 10);  // the pool of this status has no size
  EXPECT_EQ(Ui.Read("Water/remainingActiveTime"), "10.0");
  Hero().Health()->SetImmortal(false);
  Hero().Health()->Kill();
  EXPECT_FALSE(Ui.Has("statuses/Water"));
}

TEST_F(Hud, AWornWeaponThatIsPutAwayIsShownSmallAndStill) {
  *Wear("Item-HuntingBow")->Durability() = 0;
  const Transform& warning = Ui.Find("wear/leftHand1").Tf();
  Step(0.5);
  EXPECT_GT(warning.LocalScale().X, 1);
  EXPECT_EQ(Ui.Find("wear/leftHand1/icon").Find<UiImage>()->Shown()->AssetName(), "icon-bow");
  Hero().Equipment().SwitchSecondaryHand();
  Step(1.5);
  EXPECT_EQ(warning.LocalScale().X, 0.85f);

  Ui.Screen(2400, 1080, Rect{{130, 0}, {2270, 1080}});
  Step(0.1);
  EXPECT_GT(warning.Find<UiRect>()->ScreenRect().Min.X, 130);
}

TEST_F(Hud, EscapeOpensTheMenuAndClosesIt) {
  Tap(Key::Escape);
  Step(0.5);
  EXPECT_TRUE(WindowManager::FindOpen(WindowOf<Window_QuickMenu>));
  Tap(Key::Escape);
  Step(0.5);
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
}

TEST_F(Hud, AtRestAllocatesNothing) {
  Wear("Item-HealPotion");
  PlaceLever();
  Hero().Implementation(IWet{}).TryStart(0, 0, 60);
  const auto power = Assets::Create<UniqueMechanic>("power");
  Hero().UniqueMechanics().Cooldowns.Start(power, 60);
  Hero().UniqueMechanics().Counters.Set("marks", {.Source = power, .Current = 2, .Max = 3, .IsHighlighted = true});
  auto allocationsOfASecond = [] {
    Step(3);
    const long before = Allocations();
    Step(1);
    return Allocations() - before;
  };
  const long with = allocationsOfASecond();
  Ui.Find("Hud").Destroy();
  EXPECT_EQ(with, allocationsOfASecond());
}

TEST_F(Hud, TheFlaskShowsItsSips) {
  EXPECT_FALSE(Ui.Has("healPotionUses"));
  const auto potion = Wear("Item-HealPotion");
  Step();
  const Ref<UiImage> ring = Ui.Find("healPotionUses").Find<UiImage>();
  EXPECT_EQ(std::ssize(ring->Tf().Children()), potion->Data<HealPotionData>()->Capacity());
  *potion->Capacity() = 0.4f;
  EXPECT_EQ(ring->Fill(), 0.4f);
}

TEST_F(Hud, AnItemsLevelPreviewsWhatFitsAndFollowsOneItemOnly) {
  auto& view = *Clone(Load<Template>("ItemLevel")->Root(), Place::Under(Ui.Find("Hud").Tf())).Find<UIExperienceLevel>();
  ExperienceLevel &first = *Give("Item-Xiphos")->ExperienceLevel(),
                  &second = *Give("Item-HuntingBow")->ExperienceLevel();
  view.Initialize(first);
  view.PreviewAddExp(50000, first.CalculateExperience(3));
  EXPECT_EQ(Ui.Read("ItemLevel/previewExpAdd"), "+50,000");
  EXPECT_EQ(Ui.Read("ItemLevel/previewAddLevel"), "+2");

  view.Initialize(second);
  first.Experience = first.CalculateExperience(4);
  second.AscendingLevel = 1;
  EXPECT_EQ(Ui.Read("ItemLevel/level"), "Level 1 / 20");
  EXPECT_EQ(Ui.Find("ItemLevel/previewSlider").Find<UiImage>()->Fill(), 0);
}
