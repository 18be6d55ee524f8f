// The bag as a player meets it, in the whole game and with one device at a time.
#include <deque>

#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {

enum class Device { Mouse, Touch, Gamepad };

class BagInTheWorld : public WholeGameTest, public testing::WithParamInterface<Device> {
 protected:
  static constexpr double Animation = 0.5;

  // The shortest way on which the cross leads the focus there.
  static std::vector<PadControl> WayTo(const SceneObject& target) {
    constexpr PadControl cross[]{PadControl::DpadLeft, PadControl::DpadUp, PadControl::DpadRight, PadControl::DpadDown};
    SceneObject* focused = UiEvents::Current()->Selected();
    if (!focused) throw std::runtime_error("nothing has the focus");
    std::deque<std::pair<UiSelectable*, std::vector<PadControl>>> met{{focused->Find<UiSelectable>().Get(), {}}};
    for (size_t i = 0; i < met.size(); ++i) {
      auto& [control, way] = met[i];
      if (&control->Object() == &target) return way;
      for (int direction = 0; direction < 4; ++direction) {
        UiSelectable* next = control->Neighbour(MoveDirection(direction));
        if (next && std::ranges::none_of(met, [&](auto& known) { return known.first == next; }))
          met.emplace_back(next, way).second.push_back(cross[direction]);
      }
    }
    throw std::runtime_error("the focus can't reach " + target.Name);
  }

  void Use(SceneObject& control) {
    if (GetParam() == Device::Gamepad) {
      for (PadControl step : WayTo(control)) Ui.Press(step);
      Ui.Press(PadControl::ButtonSouth);
    } else {
      Ui.Click(static_cast<UiRect&>(control.Tf()).ScreenRect().Center());
    }
    Step(Animation);
  }
  void Use(std::string_view path) { Use(Ui.Find(path)); }

  UIInventoryScroll& List() const { return *Ui.Find("Inventory/items").Find<UIInventoryScroll>(); }
  SceneObject& CellOf(const IInventoryItem& item) const {
    for (auto& adapter : List().CurrentItems())
      if (adapter->Guid() == item.Guid()) return adapter->CurrentPresenter->CellObject();
    throw std::runtime_error("the item isn't listed");
  }

  UiDriver Ui{GetParam() == Device::Touch ? UiDriver::By::Touch : UiDriver::By::Mouse};
};

}  // namespace

TEST_P(BagInTheWorld, APlayerReadsAndEquipsAHelmetAndAPotionAndDrinks) {
  Ui.Screen(1920, 1080);
  BootToWorld();
  const auto helmet = HeroTest::Give("Item-BronzeHelmet"), potion = HeroTest::Give("Item-HealPotion");
  PlayerEquipment& worn = Facade::Player->Equipment();
  Step(Animation);
  worn.Head().Equip(nullptr), worn.Potion().Equip(nullptr);  // he puts on by himself what fits an empty slot
  const float full = *potion->Capacity();
  Facade::Player->Health()->TakeDamage(30, {}, {});
  Step(2);

  if (GetParam() == Device::Gamepad)
    Ui.Press(PadControl::Start), Step(Animation), Use("QuickMenu/inventory");
  else
    Use("openInventory");
  Use("Inventory/armour");
  for (auto& adapter : List().CurrentItems()) EXPECT_TRUE(adapter->Item->ItemCategory().Is(ItemCategory::Armour));
  Use(CellOf(*helmet));
  EXPECT_EQ(Ui.Read("Inventory/details/itemName"), helmet->ModifiedName().Resolve());
  Use("Inventory/Equip"), Use("singleSlot");
  EXPECT_EQ(worn.Head().Data(), helmet->Data<EquipmentData>());
  EXPECT_TRUE(Ui.Has("Inventory/Deequip"));

  Use("Inventory/supplies"), Use(CellOf(*potion)), Use("Inventory/Equip"), Use("singleSlot");
  Use("Inventory/all");
  if (GetParam() == Device::Gamepad)
    Ui.Press(PadControl::Select), Step(Animation);
  else
    Use("Inventory/closeButton");
  if (WindowManager::FindOpen(WindowHandlers::QuickMenu)) Use("QuickMenu/closeButton");
  ASSERT_FALSE(WindowManager::ActiveWindows.Any());

  EXPECT_EQ(potion->Capacity()->Value(), full) << "the cross moves the focus, and nothing else";
  EXPECT_TRUE(worn.RightArm().ActiveSelf() && worn.LeftArm().ActiveSelf());

  if (GetParam() == Device::Gamepad)
    Ui.Press(PadControl::DpadUp);
  else if (GetParam() == Device::Touch)
    Use("potionButton");
  else
    Ui.Press(Key::H);
  EXPECT_TRUE(StepUntil([&] { return potion->Capacity()->Value() < full; }, 4));
}

TEST_P(BagInTheWorld, APlayerSwitchesToTheSecondSetAndFillsItsSlot) {
  Ui.Screen(1920, 1080);
  BootToWorld();
  HeroTest::Wear("Item-Xiphos");
  PlayerEquipment& worn = Facade::Player->Equipment();
  Step(2);
  Finish(WindowManager::OpenWindowAsync(WindowHandlers::Equipment)), Step(Animation);
  Use("switchMainHand");
  ASSERT_TRUE(StepUntil([&] { return worn.RightArm2().ActiveSelf(); }, 3));
  EXPECT_LT(Ui.Find("mainWeapon").Tf().LocalScale().X, Ui.Find("mainWeapon2").Tf().LocalScale().X);
  Use("mainWeapon2"), Use("Equipment/Equip");
  EXPECT_TRUE(worn.RightArm2().Item() && !worn.RightArm().Item());
  for (int i = 0; i < 2; ++i) Ui.Press(Key::Escape), Step(Animation);
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
}

INSTANTIATE_TEST_SUITE_P(ByEachDevice, BagInTheWorld, testing::Values(Device::Mouse, Device::Touch, Device::Gamepad));
