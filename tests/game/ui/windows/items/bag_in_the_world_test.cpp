// The bag as a player meets it, in the whole game and with one device at a time.
#include <deque>

#include "engine/camera/camera.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/support/whole_game_test.hpp"

// These are only named as arguments of WindowOf here, so a declaration is enough.
class Window_Inventory;
class Window_QuickMenu;

namespace {

enum class Device { Mouse, Touch, Gamepad };
// Indexed by the value of Device, so both lists have to keep the same order.
constexpr const char* DeviceNames[]{"Mouse", "Touch", "Gamepad"};

class BagInTheWorld : public WholeGameTest, public testing::WithParamInterface<Device> {
 protected:
  static constexpr double Animation = 0.5;
  // Upper limit of D-pad presses for reaching one control, so a focus that runs in circles fails
  // the test instead of hanging it.
  static constexpr int LongestWay = 30;

  // The shortest series of D-pad presses that leads the focus to the target.
  static std::vector<PadControl> WayTo(const SceneObject& target) {
    // The loop below casts its index to MoveDirection, so the order here has to match the values
    // of that enum.
    constexpr PadControl cross[]{PadControl::DpadLeft, PadControl::DpadUp, PadControl::DpadRight, PadControl::DpadDown};
    SceneObject* focused = UiEvents::Current()->Selected();
    if (!focused) throw std::runtime_error("nothing has the focus");
    // A breadth-first search in which the deque is both the queue and the list of controls already
    // met. It has to be a deque: adding at the end leaves references to its elements valid, while
    // a vector could move them and break control and way.
    std::deque<std::pair<UiSelectable*, std::vector<PadControl>>> met{{focused->Find<UiSelectable>().Get(), {}}};
    for (size_t i = 0; i < met.size(); ++i) {
      auto& [control, way] = met[i];
      // Ways are visited in order of length, so the first hit is a shortest one. It is empty if
      // the target already has the focus.
      if (&control->Object() == &target) return way;
      for (int direction = 0; direction < 4; ++direction) {
        UiSelectable* next = control->Neighbour(MoveDirection(direction));
        // Each control enters once, with the first way found to it, so the search ends even where
        // neighbours lead back to each other.
        if (next && std::ranges::none_of(met, [&](auto& known) { return known.first == next; }))
          met.emplace_back(next, way).second.push_back(cross[direction]);
      }
    }
    throw std::runtime_error("the focus can't reach " + target.Name);
  }

  // Works a control with the device under test, then waits for the animation. A gamepad has to
  // bring the focus there first; the others click the middle of the control on the screen.
  void Use(SceneObject& control) {
    if (GetParam() == Device::Gamepad) {
      for (int steps = 0; UiEvents::Current()->Selected() != &control; ++steps) {  // lists may move the focus elsewhere
        if (steps == LongestWay) throw std::runtime_error("the focus goes round in circles before " + control.Name);
        // Only the first press of the way is used, and the way is searched anew after it, because
        // the focus may have landed elsewhere. The loop's condition guarantees that the way isn't
        // empty.
        Ui.Press(WayTo(control).front());
      }
      Ui.Press(PadControl::ButtonSouth);
    } else {
      Ui.Click(static_cast<UiRect&>(control.Tf()).ScreenRect().Center());
    }
    Step(Animation);
  }
  void Use(std::string_view path) { Use(Ui.Find(path)); }

  // A gamepad reaches the window through the menu and ignores hudButton; mouse and touch press the
  // HUD's button and ignore menuTile.
  void Open(std::string_view hudButton, std::string_view menuTile) {
    if (GetParam() == Device::Gamepad) {
      Ui.Press(PadControl::Start);
      Step(Animation);
      Use(menuTile);
      return;
    }
    if (GetParam() == Device::Touch) {  // the HUD changes at the first touch
      Ui.Click(Screen::Size() / 2);
      Step();
    }
    Use(hudButton);
  }
  // The name of the button matters for mouse and touch only, since a gamepad has one button for
  // Back everywhere.
  void GoBack(std::string_view button) {
    if (GetParam() == Device::Gamepad)
      Ui.Press(PadControl::ButtonEast);
    else
      Ui.Click(button);
    Step(Animation);
  }
  void Leave(std::string window) {
    GoBack(window + "/closeButton");
    if (Ui.Has(window))
      GoBack(window + "/closeButton");  // a gamepad's Back leads from an item's buttons to the list first
    if (WindowManager::FindOpen(WindowOf<Window_QuickMenu>)) GoBack("QuickMenu/closeButton");
    // A fatal assertion needs a function that returns void and ends only this helper; the test
    // itself goes on after it.
    ASSERT_FALSE(WindowManager::ActiveWindows.Any());
  }
  void Drink() {
    if (GetParam() == Device::Gamepad)
      Ui.Press(PadControl::DpadUp);
    else
      Ui.Click("potionButton");
  }
  // Only the mouse aims, by clicking where the enemy appears on the screen. The gamepad uses the
  // button that means Back in a window.
  void Strike(const AI& enemy) {
    if (GetParam() == Device::Gamepad) {
      Ui.Press(PadControl::ButtonEast);
      return;
    }
    if (GetParam() == Device::Touch) {
      Ui.Click("Attack");
      return;
    }
    const Vec3 onScreen = Camera::Main()->ToScreen(enemy.Tf().Position());
    Ui.Click(Vec2{onScreen.X, onScreen.Y});
  }

  UIInventoryScroll& List() const { return *Ui.Find("Inventory/items").Find<UIInventoryScroll>(); }
  // Searches the items the list shows at present, so one that a tab or filter hides isn't found.
  // Items are matched by Guid, not by address.
  SceneObject& CellOf(const IInventoryItem& item) const {
    for (auto& adapter : List().CurrentItems())
      if (adapter->Guid() == item.Guid()) return adapter->CurrentPresenter->CellObject();
    throw std::runtime_error("the item isn't listed");
  }

  // The gamepad run gets a mouse driver too, but these helpers send it presses only.
  UiDriver Ui{GetParam() == Device::Touch ? UiDriver::By::Touch : UiDriver::By::Mouse};
};

}  // namespace

TEST_P(BagInTheWorld, APlayerSortsReadsAndEquipsAndDrinksHisPotionInAFight) {
  Ui.Screen(1920, 1080);
  BootToWorld();
  Random::Seed(1);
  HeroTest::Give("Item-Xiphos");
  HeroTest::Give("Item-LinenCuirass");
  HeroTest::Give("Item-Hide");
  const auto helmet = HeroTest::Give("Item-BronzeHelmet"), potion = HeroTest::Give("Item-HealPotion");
  Player& hero = *Facade::Player;
  PlayerEquipment& worn = hero.Equipment();
  Step(Animation);
  // Both slots are emptied so that the checks further down can only pass through what the player
  // does in the window.
  worn.Head().Equip(nullptr);
  worn.Potion().Equip(nullptr);  // the hero had put both on automatically
  const float full = *potion->Capacity();
  Step(2);

  Open("openInventory", "QuickMenu/inventory");
  Use("Inventory/armour");
  // The tab shows the cuirass and the helmet. The filter's first option leaves one, and it has to
  // be the helmet, or CellOf throws.
  EXPECT_EQ(List().CurrentItems().size(), 2u);
  Use("itemFilter/filter");
  Use("typesContainer/option[0]");
  Use("EquipmentFilter/done");
  EXPECT_EQ(List().CurrentItems().size(), 1u);
  Use(CellOf(*helmet));
  EXPECT_EQ(Ui.Read("Inventory/details/itemName"), helmet->ModifiedName().Resolve());
  Use("Inventory/Equip");
  Use("singleSlot");
  EXPECT_EQ(worn.Head().Data(), helmet->Data<EquipmentData>());
  EXPECT_TRUE(Ui.Has("Inventory/Deequip"));

  Use("Inventory/supplies");
  Use(CellOf(*potion));
  Use("Inventory/Equip");
  Use("singleSlot");
  Leave("Inventory");
  // On a gamepad the upward press also drinks the potion in the world, so a full potion proves
  // that none of the presses in the window got through to the hero.
  EXPECT_EQ(potion->Capacity()->Value(), full) << "in a window the cross moves the focus, and nothing else";
  EXPECT_TRUE(worn.RightArm().ActiveSelf() && worn.LeftArm().ActiveSelf());

  const Transform& place = hero.Tf();
  const Ref<AI> satyr =
      Spawn("Enemy-Satyr", place.Position() + place.Forward() * 4, Quat::Look(-place.Forward())).Find<AI>();
  Health& health = *hero.Health();
  ASSERT_TRUE(StepUntil([&] { return health.Value() < health.MaxValue(); }, 20)) << "the satyr doesn't wound him";

  // A blow interrupts drinking, so the hero tries again after each blow.
  int lowest = health.Value();
  // Goes on while health falls or stays, and stops at the first rise. From 80 a blow to 70 sets
  // lowest to 70, and a sip to 75 then ends the loop. The frame limit ends it if the potion never
  // works.
  for (int frames = 0; frames < 1200 && health.IsAlive() && health.Value() <= lowest; ++frames) {
    lowest = health.Value();
    // Drinking is tried only while he moves or stands and his upper body plays nothing, so he
    // doesn't start it again on top of a blow or a sip.
    const bool isFree =
        HeroTest::Playing().starts_with("Movement") && HeroTest::Playing(PlayerMover::UpperLayer) == "None";
    if (isFree)
      Drink();
    else
      Step();
  }
  EXPECT_GT(health.Value(), lowest);
  EXPECT_LT(potion->Capacity()->Value(), full);

  const int unhurt = satyr->Health()->Value();
  // Single blows may miss, so up to 30 are tried and one hit is enough.
  for (int blows = 0; blows < 30 && satyr->Health()->Value() == unhurt; ++blows) {
    Strike(*satyr);
    Step(0.3);
  }
  EXPECT_LT(satyr->Health()->Value(), unhurt);
  EXPECT_TRUE(health.IsAlive());
}

TEST_P(BagInTheWorld, APlayerSwitchesToTheSecondSetAndFillsItsSlot) {
  // The rectangle leaves 130 free at the left and at the right of the screen, so the window is
  // also worked in a narrower area.
  Ui.Screen(2400, 1080, Rect{{130, 0}, {2270, 1080}});
  BootToWorld();
  HeroTest::Wear("Item-Xiphos");
  PlayerEquipment& worn = Facade::Player->Equipment();
  Step(2);
  Open("openEquipment", "QuickMenu/equipment");
  Use("switchMainHand");
  // The change of hands takes a while, so the test waits until the second arm is active before it
  // compares the two pictures; the set in use is the larger one.
  ASSERT_TRUE(StepUntil([&] { return worn.RightArm2().ActiveSelf(); }, 3));
  EXPECT_LT(Ui.Find("mainWeapon").Tf().LocalScale().X, Ui.Find("mainWeapon2").Tf().LocalScale().X);
  Use("mainWeapon2");
  Use("Equipment/Equip");
  // The sword was worn in the first set. Equipping it in the second moves it, so the first slot
  // has to be empty afterwards.
  EXPECT_TRUE(worn.RightArm2().Item() && !worn.RightArm().Item());
  GoBack("leaveSelection");
  Leave("Equipment");
}

TEST_F(WholeGameTest, TheButtonThatClosesTheLastWindowIsNoBlowHoweverLongItIsHeld) {
  BootToWorld();
  Finish(WindowManager::OpenWindowAsync(WindowOf<Window_Inventory>));
  Step(1);
  InputDevice& pad = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "test"});
  const std::string atRest(HeroTest::Playing());
  // The button goes down and is never released. It has to close the window, and for the whole time
  // that follows the hero must keep playing the animation he had at rest, although the same button
  // strikes in the world.
  Input::Queue(pad, PadControl::ButtonEast, 1.f);
  EXPECT_FALSE(StepUntil([&] { return HeroTest::Playing() != atRest; }, 1));
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
  // The pad goes while its button is still down, and one more frame runs after that.
  Input::Disconnect(pad);
  Step();
}

// Each test runs once per device, and the device's name becomes part of the test's name, so a
// failure shows which one it was.
INSTANTIATE_TEST_SUITE_P(ByEachDevice, BagInTheWorld, testing::Values(Device::Mouse, Device::Touch, Device::Gamepad),
                         [](auto& run) { return DeviceNames[int(run.param)]; });
