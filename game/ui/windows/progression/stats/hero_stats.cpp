/*
 * Runs the stats panel: tabs with pages of rows, attribute buttons, and a sheet that replaces the
 * panel with the full list. Clicks on rows and attributes lead to a selection, which is cleared by
 * a tap or focus elsewhere, by back, or when the window closes. Opening and closing the sheet
 * share a flag against repeated calls and a version against animations that finish late. Input is
 * polled each frame, but only while this window is open and topmost.
 */
#include "game/ui/windows/progression/stats/hero_stats.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/hit_test.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/overlays/dim_overlay.hpp"
#include "game/ui/kit/widgets/pointer_relays.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/items/equipment/window_equipment.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details_tab.hpp"
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"
#include "game/ui/windows/progression/stats/hero_stat_sources_card.hpp"
#include "game/ui/windows/progression/stats/hero_stats_sheet_layout.hpp"
#include "game/ui/windows/progression/stats/ui_stat_carry_weight.hpp"

REGISTER_TYPE(HeroStats);

namespace {
constexpr double PanelFadeSeconds = 0.15;
constexpr size_t TierCount = 3;

// Touch is asked before the mouse, so a touch press wins if both report one in the same frame.
// Without a new press the result is empty, which is not the same as a press at (0, 0).
std::optional<Vec2> PressOfThisFrame() {
  if (Input::PressedThisUpdate(TouchControl::Press)) return Input::Value(TouchControl::Position);
  if (Input::PressedThisUpdate(MouseControl::LeftButton)) return Input::Value(MouseControl::Position);
  return std::nullopt;
}
}  // namespace

void HeroStats::AttributeEntry::Describe(Fields& f) {
  f("attribute", Attribute);
  f("button", Button, Fill::Required);
  f("selected", Selected, Fill::Required);
  f("feeding", Feeding, Fill::Required);
  f("icon", Icon, Fill::Required);
  f("name", Name, Fill::Required);
  f("description", Description);
}

void HeroStats::SectionName::Describe(Fields& f) {
  f("stat", Stat);
  f("name", Name);
}

void HeroStats::Describe(Fields& f) {
  f("window", _window, Fill::Parent);
  f("tabs", _tabs, Fill::Child);
  f("rows", _rows, Fill::Child);
  f("carryWeights", _carryWeights, Fill::Child);
  f("sheetLayout", _sheetLayout, Fill::Child);
  f("panel", _panel, Fill::Required);
  f("covered", _covered, Fill::Required);
  f("allStatsButton", _allStatsButton, Fill::Required);
  f("popup", _popup, Fill::Required);
  f("dim", _dim, Fill::Required);
  f("sheet", _sheet, Fill::Required);
  f("sheetBack", _sheetBack, Fill::Required);
  f("sheetCard", _sheetCard, Fill::Required);
  f("title", _title, Fill::Required);
  f("pages", _pages);
  f("tabDots", _tabDots);
  f("popupMargin", _popupMargin);
  f("sheetBackground", _sheetBackground, Fill::Required);
  f("sheetTitle", _sheetTitle);
  f("attributes", _attributes);
  f("sectionNames", _sectionNames);
  f("weightTiers", _weightTiers);
  f("massTiers", _massTiers);
  f("tierPreview", _tierPreview);
}

void HeroStats::Validate(Checker& check) const {
  check.Expect(!_tabs.empty() && _pages.size() == _tabs.size() && _tabDots.size() == _tabs.size(),
               "needs a page and a dot for each tab");
  check.Expect(_weightTiers.size() == TierCount && _massTiers.size() == TierCount, "needs three names for the tiers");
  // Exactly one entry is demanded: a missing attribute and a duplicate both fail the count.
  for (int attribute = 0; attribute <= int(HeroAttribute::Intelligence); ++attribute)
    check.Expect(std::ranges::count(_attributes, HeroAttribute(attribute), &AttributeEntry::Attribute) == 1,
                 "needs one entry for each attribute");
  // Starts after Intelligence, so the stats up to it need no name from this check.
  for (int stat = int(HeroStat::Intelligence) + 1; stat < HeroStatCount; ++stat)
    check.Expect(StatName(HeroStat(stat)).IsSet(), fmt::format("has no row and no name for stat {}", stat));
}

void HeroStats::OnCreated() {
  _windowTitle = _title->Key();
  for (int i = 0; i < int(_tabs.size()); ++i)
    _tabs[size_t(i)]->IsOnChanged.Add(this, [this, i](bool on) {
      // Ignores tabs being switched off and the tab that is already current, so one change of tab
      // leads to one SelectTab.
      if (on && i != _tab) SelectTab(i);
    });
  for (auto row : _rows) {
    // Built in the order of _rows, so the same index finds a row and its page; OpenSheet relies on
    // that.
    _rowPages.push_back(PageOf(*row));
    row->Clicked.Add(this, &HeroStats::SelectRow);
  }
  for (const AttributeEntry& entry : _attributes) {
    entry.Button->Clicked.Add(this, [this, attribute = entry.Attribute] { SelectAttribute(attribute); });
    TintKeepingAlpha(*entry.Feeding, entry.Icon->Tint());
  }
  _allStatsButton->Clicked.Add(this, &HeroStats::OpenSheet);
  _sheetBack->Clicked.Add(this, [this] { CloseSheet(false).Detach(); });
  _sheetBackground->Clicked.Add(this, [this](PointerEvent&) { CloseSheet(false).Detach(); });
  _sheet->SetActive(false);
  _sheetBack->Object().SetActive(false);
  _window->Opening.Add(this, [this](WindowBase&) { Refresh(); });
  // CloseSheet does nothing if the sheet is already closed, so the selection has to be cleared
  // separately. Closing is instant, as the window is gone.
  _window->Closed.Add(this, [this](WindowBase&) {
    CloseSheet(true).Detach();
    ClearSelection();
  });
  SelectTab(0);
}

// The first page above the row in the hierarchy gives its index; a row below none of the pages
// exists only on the sheet.
int HeroStats::PageOf(const HeroStatRow& row) const {
  const auto page = std::ranges::find_if(_pages, [&](auto one) { return row.Tf().IsUnder(one->Tf()); });
  return page == _pages.end() ? OnlyOnSheet : int(page - _pages.begin());
}

// Undoes one layer per call, the sheet before the selection. False means there was nothing to undo
// here, so the caller can handle back itself.
bool HeroStats::TryHandleBack() {
  if (_isSheetOpen)
    CloseSheet(false).Detach();
  else if (HasSelection())
    ClearSelection();
  else
    return false;
  return true;
}

Task<> HeroStats::OpenSheet() {
  if (std::exchange(_isSheetOpen, true)) co_return;
  // Makes a closing animation that is still running outdated, so it won't hide the sheet that has
  // just been reopened.
  ++_sheetVersion;
  HidePopup();
  FadePanel(false);
  _sheet->SetActive(true);
  _sheetBack->Object().SetActive(true);
  _sheetLayout->ScrollToTop();
  _title->Subscribe(_sheetTitle);
  const auto first = std::ranges::find(_rowPages, OnlyOnSheet);
  const Ref<HeroStatRow> firstRow = first == _rowPages.end() ? nullptr : _rows[size_t(first - _rowPages.begin())];
  // An existing selection is kept; otherwise the first row found only on the sheet is selected.
  // This comes before Refresh, so the refresh already works with the new selection.
  if (!HasSelection()) _selectedRow = firstRow;
  Refresh();
  if (firstRow) WindowFocus::Offer(&firstRow->Object());
  co_await _window->EnterAnimations(*_sheet);
}

// The state changes at once and only hiding the sheet waits for the animation. If closing sets the
// version to 2 and the player reopens the sheet meanwhile, it is 3, and the sheet stays active.
// The check of _sheet covers its destruction during the wait.
Task<> HeroStats::CloseSheet(bool instant) {
  if (!std::exchange(_isSheetOpen, false)) co_return;
  const int version = ++_sheetVersion;
  _title->Subscribe(_windowTitle);
  _sheetBack->Object().SetActive(false);
  FadePanel(true);
  ClearSelection();
  if (!instant) WindowFocus::Offer(&_allStatsButton->Object());
  co_await _window->ExitAnimations(*_sheet, instant);
  if (_sheet && version == _sheetVersion) _sheet->SetActive(false);
}

// Input switches immediately, while the alpha follows over 0.15 seconds. Older fades are stopped
// first, or two would write the same alpha. The new one starts from the current value: reversed at
// 0.4, it goes from 0.4 to 1 without a jump.
void HeroStats::FadePanel(bool visible) {
  _panel->SetBlocksHits(visible);
  _panel->SetInteractable(visible);
  _covered->SetInteractable(visible);
  Tweens::KillAll(_panel.Get());
  auto fade = [panel = _panel](float alpha) { panel->SetAlpha(alpha); };
  Tweens::Value(_panel.Get(), _panel->Alpha(), visible ? 1.f : 0.f, PanelFadeSeconds, fade).On(Clock::Unscaled);
}

void HeroStats::OnFrame() {
  if (_window->State() != WindowBase::WindowState::Opened || WindowManager::ActiveWindows.Topmost() != _window) return;
  if (!_window->IsSlotSelectionOpen()) {
    HandleGamepad();
    HandleTapOutside();
    HandleFocusOutside();
  } else if (HasSelection()) {
    // While a slot is being chosen the other handlers rest, and a remaining selection is dropped.
    ClearSelection();
  }
}

void HeroStats::HandleGamepad() {
  if (Input::PressedThisUpdate(PadControl::LeftShoulder)) SelectTab(_tab - 1);
  if (Input::PressedThisUpdate(PadControl::RightShoulder)) SelectTab(_tab + 1);
  if (!Input::PressedThisUpdate(PadControl::ButtonNorth)) return;
  if (_isSheetOpen)
    CloseSheet(false).Detach();
  else
    OpenSheet().Detach();
}

// Clears the selection when the focus leaves the panel: the card that explains the selected stat would cover the
// equipment slots.
void HeroStats::HandleFocusOutside() {
  const UiEvents* events = UiEvents::Current();
  // Focus counts only while it is being shown; without events or a visible focus the selection
  // stays.
  const SceneObject* focus = events && events->ShowsFocus() ? events->Selected() : nullptr;
  if (!_isSheetOpen && HasSelection() && focus && !focus->Tf().IsUnder(Tf())) ClearSelection();
}

// Looks at what lies under a new press and clears the selection if that is nothing or not part of
// the panel. It doesn't apply while the sheet is open.
void HeroStats::HandleTapOutside() {
  if (_isSheetOpen || !HasSelection()) return;
  const std::optional<Vec2> press = PressOfThisFrame();
  if (!press) return;
  const SceneObject* hit = HitTest(*press).Object;
  if (!hit || !BelongsToPanel(hit->Tf())) ClearSelection();
}

// Parts on which a tap keeps the selection: the popup itself and the controls with click handling
// of their own. Empty space between the rows is not among them, so a tap there clears it.
bool HeroStats::BelongsToPanel(const Transform& hit) const {
  auto holdsHit = [&hit](auto part) { return hit.IsUnder(part->Tf()); };
  return holdsHit(_popup) || holdsHit(_allStatsButton) || std::ranges::any_of(_tabs, holdsHit) ||
         std::ranges::any_of(_rows, holdsHit) || std::ranges::any_of(_attributes, holdsHit, &AttributeEntry::Button);
}
