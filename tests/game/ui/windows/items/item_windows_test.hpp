// A hero with things in his bag, and the windows in which he looks at them.
#pragma once
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/items/usable/context_button.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/inventory/window_inventory.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"

// Drives the real windows through clicks and buttons and reads the list back. Most helpers step
// the time after acting, so a test can look at the result at once.
class ItemWindows : public WithItems<HeroTest> {
 protected:
  // Seconds to wait after each input, so that fades and moves are over.
  static constexpr double Animation = 0.4;

  void SetUp() override {
    HeroTest::SetUp();
    // An event system may already be running; a second one is not made.
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    Ui.Screen(1920, 1080);
  }

  // Runs the opening task to its end first and waits for the animation only then.
  template <class T> static Ref<T> Open(TWindowHandler<T> handler) {
    const Ref<T> window = Finish(WindowManager::OpenWindowAsync(handler));
    Step(Animation);
    return window;
  }
  // Receiving equipment can put it on, which takes a moment. The wait lets that happen, so that it
  // can be undone.
  static Ptr<IInventoryItem> Carry(std::string_view address) {  // without wearing it
    const auto item = Give(address);
    Step(0.1);
    if (ItemFlags::IsEquipped(*item)) Hero().Equipment().Deequip(*item);
    return item;
  }
  void Click(std::string_view path) {
    Ui.Click(path);
    Step(Animation);
  }
  static void Back() {
    WindowManager::HandleBack();
    Step(Animation);
  }

  // Looked up anew at each call, so it needs an open window that has a list.
  UIInventoryScroll& List() const { return *Ui.Find("items").Find<UIInventoryScroll>(); }
  // Compares by id, since the list may wrap the same item in another object. It gives null for
  // what the current tab or filter leaves out.
  UIInventoryScroll::Adapter AdapterOf(const IInventoryItem& item) const {
    for (auto& adapter : List().CurrentItems())
      if (adapter->Guid() == item.Guid()) return adapter;
    return nullptr;
  }
  // Clicks the middle of the item's cell on the screen, so the item must be listed and scrolled
  // into view.
  void Click(const IInventoryItem& item) {
    Ui.Click(static_cast<UiRect&>(AdapterOf(item)->CurrentPresenter->CellObject().Tf()).ScreenRect().Center());
    Step(Animation);
  }
  // In the order of the list; entries without data are skipped.
  Texts Listed() const {
    Texts names;
    for (auto& adapter : List().CurrentItems())
      if (auto data = adapter->Item->Data()) names.push_back(data->AssetName());
    return names;
  }
  static Texts Labels(const std::vector<ContextButton>& buttons) {
    Texts labels;
    for (auto& button : buttons) labels.push_back(button.Label);
    return labels;
  }

  // Writes records straight into the bag, alternating the two kinds: 16 gives eight of each.
  static void Hoard(int count) {  // swords and helmets
    const Guid kinds[]{Item("Item-Xiphos")->Guid(), Item("Item-BronzeHelmet")->Guid()};
    for (int i = 0; i < count; ++i) Bag().Equipment[Guid::New().ToString()].DataGuid = kinds[i % 2];
    Step(0.2);
  }
  UiScroll& View() const { return *Ui.Find("items/scrollRect").Find<UiScroll>(); }
  void Press(PadControl button) {
    Ui.Press(button);
    Step(Animation);
  }
  static SceneObject* Focus() { return UiEvents::Current()->Selected(); }

  UiDriver Ui;
};
