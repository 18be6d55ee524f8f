/*
 * Runs the hub window: its tiles open other windows, and its strip shows what waits for the
 * player. Opening fills the strip, lays out the panel, starts a refresh loop and links the
 * controls for navigation. The loop collects the items anew at an interval, but repeats layout and
 * linking only if the strip changed its shape. Closing cancels the loop.
 */
#include "game/ui/windows/quick_menu/window_quick_menu.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/hud/hud_windows.hpp"
#include "game/ui/windows/quick_menu/ui_quick_menu_strip.hpp"
#include "game/ui/windows/quick_menu/window_quick_menu_waiting.hpp"
#include "game/ui/windows/settings/settings_navigation.hpp"

class Window_Equipment;
class Window_Inventory;
class Window_Mail;
class Window_Quests;
class Window_Settings;

REGISTER_TYPE(Window_QuickMenu);

static constexpr int TileColumns = 4;

void Window_QuickMenu::Measures::Describe(Fields& f) {
  f("panelWidth", PanelWidth);
  f("narrowPanelWidth", NarrowPanelWidth);
  f("wideCanvasWidth", WideCanvasWidth);
  f("contentLeft", ContentLeft);
  f("contentRight", ContentRight);
  f("heroTop", HeroTop);
  f("heroHeight", HeroHeight);
  f("heroGridSpacing", HeroGridSpacing);
  f("stripSpacing", StripSpacing);
  f("stripHeight", StripHeight);
  f("stripCardGap", StripCardGap);
  f("moreWidth", MoreWidth);
  f("gridBottom", GridBottom);
  f("tileGap", TileGap);
  f("tileWidthInset", TileWidthInset);
  f("tileHeightInset", TileHeightInset);
}

void Window_QuickMenu::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("panel", _panel, Fill::Required);
  f("worldShade", _worldShade, Fill::Required);
  f("hero", _hero, Fill::Required);
  f("strip", _strip, Fill::Required);
  f("grid", _grid, Fill::Required);
  f("mail", _mail, Fill::Required);
  f("settings", _settings, Fill::Required);
  f("exit", _exit, Fill::Required);
  f("equipment", _equipment, Fill::Required);
  f("inventory", _inventory, Fill::Required);
  f("quests", _quests, Fill::Required);
  f("map", _map, Fill::Required);
  f("masteries", _masteries, Fill::Required);
  f("exitLabel", _exitLabel, Fill::Required);
  f("measures", _measures);
  f("waitingRefreshSeconds", _waitingRefreshSeconds);
}

void Window_QuickMenu::OnCreated() {
  KorvaneWindow::OnCreated();
  auto opens = [this](Ref<UiButton> button, auto window) {
    button->Clicked.Add(this, [window] { WindowManager::OpenWindowAsync(window).Detach(); });
  };
  opens(_mail, WindowOf<Window_Mail>);
  opens(_settings, WindowOf<Window_Settings>);
  opens(_equipment, WindowOf<Window_Equipment>);
  opens(_inventory, WindowOf<Window_Inventory>);
  opens(_quests, WindowOf<Window_Quests>);
  _map->Clicked.Add(this, &HudWindows::OpenMapAsync);
  _masteries->Clicked.Add(this, &HudWindows::OpenMasteriesAsync);
  _exit->Clicked.Add(this,
                     [this] { GameExit::ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay::Settings, this).Detach(); });
  // The item's task is started and not awaited, and this window stays open below whatever it
  // opens.
  _strip->ItemClicked.Add(this, [](const QuickMenuWaitingItem& item) { item.Open().Detach(); });
  _strip->MoreClicked.Add(this, &Window_QuickMenu::OpenWaitingAsync);

  Opening.Add(this, &Window_QuickMenu::OnOpening);
  // The loop waits on this source's token, so cancelling it ends the refreshes while the window is
  // closed.
  Closing.Add(this, [this](WindowBase&) { _refreshing.Cancel(); });
}

void Window_QuickMenu::OnOpening(WindowBase&) {
  _exitLabel->Subscribe(GameExit::Label());
  _map->Object().SetActive(HudWindows::MapUnlocked());
  _masteries->Object().SetActive(HudWindows::MasteriesUnlocked());
  // The strip must be filled before Layout, which checks whether the strip is active to decide
  // where the grid starts.
  _strip->Show(QuickMenuWaiting::Collect());
  Layout();
  // Each opening gets a new source, as the previous one was cancelled on closing. The link also
  // ties the loop to the window itself.
  _refreshing = CancelSource::Linked(this);
  RefreshLoop(_refreshing).Detach();
  NavigateNextFrame(true).Detach();
}

void Window_QuickMenu::OnResized() {
  // In other states the layout can wait, since the next opening runs it anyway.
  if (State() == WindowState::Opening || State() == WindowState::Opened) Layout();
}

void Window_QuickMenu::Layout() {
  const Measures& m = _measures;
  const float width = Canvas().Area().Length(Axis::X) >= m.WideCanvasWidth ? m.PanelWidth : m.NarrowPanelWidth;
  _panel->SetLength(Axis::X, width);
  // The shade over the world starts at the panel's right edge, so it has to move with the width.
  _worldShade->SetAnchoredPosition({width, _worldShade->AnchoredPosition().Y});

  // With the default measures a canvas of 2100 or more gives 1060 - 190 - 26 = 844, and a narrower
  // one gives 784.
  const float content = width - m.ContentLeft - m.ContentRight;
  Place(*_hero, m.HeroTop, m.HeroHeight, content);
  const float belowHero = m.HeroTop + m.HeroHeight;
  // Without the strip the grid starts at 30 + 162 + 48 = 240 by default.
  float gridTop = belowHero + m.HeroGridSpacing;
  if (_strip->Object().ActiveSelf()) {
    constexpr float Cards = QuickMenuWaiting::MaxShown;
    Place(*_strip->Find<UiRect>(), belowHero + m.StripSpacing, m.StripHeight, content);
    // There are three gaps for three cards, as the last one separates them from the button. For a
    // content of 844 a card is (844 - 96 - 30) / 3, rounded down to 239. The width is the same
    // however many cards are shown.
    for (auto card : _strip->Cards())
      card->Find<UiRect>()->SetLength(Axis::X, std::floor((content - m.MoreWidth - Cards * m.StripCardGap) / Cards));
    // The strip takes its own height and a space on both sides: 192 + 84 + 96 = 372 by default.
    gridTop = belowHero + m.StripHeight + 2 * m.StripSpacing;
  }

  UiRect& grid = _grid->Area();
  // The anchors stretch the grid over its parent's height, so the offsets are margins: GridBottom
  // up from the bottom and gridTop down from the top, hence the minus sign.
  grid.SetAnchors({0, 0}, {0, 1});
  grid.SetPivot({0, 1});
  grid.SetOffsets({m.ContentLeft, m.GridBottom}, {m.ContentLeft + content, -gridTop});
  _grid->SetSpacing({m.TileGap, m.TileGap});
  // Both sides of a tile come from the content width, so tiles keep nearly the same shape at
  // either panel width. The inset has to cover the three gaps between columns: at 844 a tile is
  // 194 by 190, and four of them with gaps of 18 take 830. Rounding down keeps a row from
  // outgrowing the grid.
  _grid->SetCellSize({std::floor((content - m.TileWidthInset) / TileColumns),
                      std::floor((content - m.TileHeightInset) / TileColumns)});
}

// Pins the rectangle to its parent's top left corner. `top` is a distance downwards, while the Y
// axis points up, so it is negated.
void Window_QuickMenu::Place(UiRect& rect, float top, float height, float width) const {
  rect.SetAnchors({0, 1}, {0, 1});
  rect.SetPivot({0, 1});
  rect.SetAnchoredPosition({_measures.ContentLeft, -top});
  rect.SetSizeDelta({width, height});
}

Task<> Window_QuickMenu::OpenWaitingAsync() {
  const auto list = co_await WindowManager::CreateWindowAsync(WindowOf<Window_QuickMenuWaiting>);
  // The icons must be handed over before Open, because the list binds its rows while opening.
  list->Initialize(_strip->Icons()).Open();
}

Task<> Window_QuickMenu::RefreshLoop(CancelToken token) {
  while (true) {
    co_await Wait::Seconds(_waitingRefreshSeconds, token, Clock::Unscaled);
    // Show has already updated the cards' content here. Skipping the rest spares a new layout and
    // new links on most quiet rounds.
    if (!_strip->Show(QuickMenuWaiting::Collect())) continue;
    Layout();
    NavigateNextFrame(false).Detach();
  }
}

// Links the controls one frame after tiles and cards were switched on or off. `selectFirst` is
// true only on opening, so a later refresh doesn't pull the focus away from where the player is.
Task<> Window_QuickMenu::NavigateNextFrame(bool selectFirst) {
  co_await Wait::NextFrame(this);
  // The window may have started to close during the frame that was waited.
  if (IsClosingOrClosed()) co_return;
  SettingsNavigation::CollectInteractable(*_panel, _selectables);
  SettingsNavigation::Link(_selectables);
  if (selectFirst) WindowFocus::Offer(FirstTile());
}

// Goes through the tiles in the order of the grid's children and passes over hidden or disabled
// ones, such as a map that isn't unlocked yet. Returns null if no tile can be used.
SceneObject* Window_QuickMenu::FirstTile() const {
  for (Transform* tile : _grid->Tf().Children())
    if (auto control = tile->Find<UiSelectable>(); control && control->Running() && control->Interactable())
      return &tile->Object();
  return nullptr;
}
