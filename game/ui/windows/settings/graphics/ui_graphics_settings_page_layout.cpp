// How the graphics page fits the screen, how a gamepad moves through it, and the hint that its tiles scroll.
#include "engine/assets/assets.hpp"
#include "engine/assets/template.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/ui/kit/devices/active_input_device.hpp"
#include "game/ui/windows/settings/graphics/graphics_scroll_hint.hpp"
#include "game/ui/windows/settings/graphics/graphics_tiles_scroll.hpp"
#include "game/ui/windows/settings/graphics/graphics_widgets.hpp"
#include "game/ui/windows/settings/graphics/ui_graphics_settings_page.hpp"
#include "game/ui/windows/settings/window_settings.hpp"

DEBUG_COMMAND(&UIGraphicsSettingsPage::PreviewScrollHint, {.Description = "Play the hint of the graphics page"});

// Layout runs before the hint is offered because HintWanted reads whether the tiles scroll, and
// Layout is what decides that.
void UIGraphicsSettingsPage::OnEnabled() {
  _shown = this;
  Layout();
  // Each opening gets a new source, since OnDisabled cancels the one from the opening before.
  _openCancel.emplace(this);
  OfferScrollHint(*_openCancel).Detach();
}

void UIGraphicsSettingsPage::OnDisabled() {
  // The check keeps the registration of another page that was enabled before this one was
  // disabled.
  if (_shown == this) _shown = nullptr;
  if (_openCancel) _openCancel->Cancel();
  // Tests the field instead of calling Hint(), which would load and clone a hint just to hide it.
  if (_hint) _hint->Hide();
}

void UIGraphicsSettingsPage::OnLateFrame() {
  // The flag is cleared before Layout runs, so a resize that Layout itself causes is kept for the
  // next frame. Several resizes within a frame cost one layout.
  if (std::exchange(_needsLayout, false)) Layout();
}

void UIGraphicsSettingsPage::Layout() {
  const float canvasWidth = UiCanvas::Of(Tf())->Root().Area().Length(Axis::X);
  const float panel = canvasWidth >= _wideCanvasWidth ? _panelWidth : _narrowPanelWidth;
  _panel->SetSizeDelta({panel, _panel->SizeDelta().Y});
  // With a panel of 760 and a gap of 48 the right offset is -808, which leaves the panel's strip
  // free.
  _left->SetOffsets(_left->OffsetMin(), {-(panel + _panelGap), _left->OffsetMax().Y});
  const auto grid = GraphicsTileGrid::Fit(_scroll->Viewport().Size(), int(_tiles.size()),
                                          {_minTileWidth, _minTileHeight}, _grid->Spacing().X);
  _grid->SetColumns(grid.Columns);
  _grid->SetCellSize(grid.Cell);
  // Skipped only when the tiles scrolled before and still do.
  if (grid.Scrolls() != _scroll->Scrolls() || !grid.Scrolls()) _scroll->SetScrolls(grid.Scrolls());
  // The links depend on the number of columns and rows, so they are rebuilt with each layout.
  Navigate(grid.Columns, grid.Rows);
}

// The last two mode buttons are above the panel, so Down leads from them to its cards. The other modes are above the
// tiles.
void UIGraphicsSettingsPage::Navigate(int columns, int rows) {
  using Target = Ref<UiSelectable>;
  // Six modes give overTiles = 4. The minimum of 1 keeps the divisions by it below valid when
  // there are few modes.
  const int modes = int(_modes.size()), tiles = int(_tiles.size()), overTiles = std::max(modes - 2, 1);
  // An index out of range gives a null target, so the first and last elements need no checks of
  // their own where links are built.
  auto mode = [&](int i) -> Target { return i >= 0 && i < modes ? &_modes[size_t(i)]->Button() : nullptr; };
  auto tile = [&](int i) -> Target { return i >= 0 && i < tiles ? &_tiles[size_t(i)]->Button() : nullptr; };
  // A card at the end of its scale can't be pressed, so the focus must skip it to reach the other card.
  const bool hasLower = _lower->Button().Interactable() || !_higher->Button().Interactable();
  // If neither card can be pressed, hasLower is true and both targets become the lower card, so
  // the links still lead somewhere.
  const Target lower = hasLower ? &_lower->Button() : &_higher->Button();
  const Target higher = _higher->Button().Interactable() ? &_higher->Button() : lower;

  for (int i = 0; i < modes; ++i) {
    // Spreads the modes over the first row: with 6 modes and 3 columns, modes 0 to 3 lead down to
    // tiles 0, 0, 1 and 2, mode 4 to the lower card and mode 5 to the higher.
    const Target down = i < modes - 2 ? tile(i * columns / overTiles) : i == modes - 2 ? lower : higher;
    mode(i)->Navigate(UiSelectable::Links{.Left = mode(i - 1),
                                          .Up = &_window->TabToggle(Window_Settings::GraphicsTab),
                                          .Right = mode(i + 1),
                                          .Down = down});
  }
  for (int i = 0; i < tiles; ++i) {
    const int row = i / columns, column = i % columns;
    // Right from the end of a row, or from the last tile, enters the panel. Down is clamped for a
    // short last row: with 8 tiles in 3 columns, tile 5 would lead to 8 and goes to 7 instead. Up
    // from the first row reverses the spread above, so columns 0 to 2 lead to modes 0 to 2.
    tile(i)->Navigate(UiSelectable::Links{.Left = column > 0 ? tile(i - 1) : nullptr,
                                          .Up = row == 0 ? mode(column * overTiles / columns) : tile(i - columns),
                                          .Right = column + 1 < columns && i + 1 < tiles ? tile(i + 1) : lower,
                                          .Down = row + 1 < rows ? tile(std::min(i + columns, tiles - 1)) : nullptr});
  }
  const Target endOfFirstRow = tile(columns - 1);
  _lower->Button().Navigate(
      UiSelectable::Links{.Left = endOfFirstRow, .Up = mode(modes - 2), .Right = &_higher->Button()});
  _higher->Button().Navigate(UiSelectable::Links{.Left = hasLower ? lower : endOfFirstRow, .Up = mode(modes - 1)});
  // The tabs belong to the window, so they are linked to this page only while its own tab is on.
  if (_window->TabToggle(Window_Settings::GraphicsTab).IsOn()) _window->LinkTabsTo(*mode(0));
}

bool UIGraphicsSettingsPage::HintWanted() const {
  const bool gamepadInUse = ActiveInputDevice::Current() == InputDeviceChangeHandler::DebugInputType::Gamepad;
  return !_hintShownThisOpening && _scroll->Scrolls() && !gamepadInUse && GraphicsScrollHint::ShowingsLeft();
}

Task<> UIGraphicsSettingsPage::OfferScrollHint(CancelToken closed) {
  if (!HintWanted()) co_return;
  // The conditions are tested again after the delay, because the player may have picked up a
  // gamepad or a new layout may have made all tiles fit. A wait cut short by closing the page ends
  // here too.
  if (!co_await Wait::Seconds(Hint().DelaySeconds(), closed, Clock::Unscaled).Quiet() || !HintWanted()) co_return;
  _hintShownThisOpening = true;
  GraphicsScrollHint::Count();
  PlayHint();
}

// Creates the hint on first use and keeps it. OfferScrollHint already needs it for the delay,
// before anything is played.
GraphicsScrollHint& UIGraphicsSettingsPage::Hint() {
  if (!_hint) {
    const auto model = Assets::Load<Template>(GraphicsScrollHint::Address).Result();
    _hint = Clone(model->Root(), Place::Under(Tf())).Find<GraphicsScrollHint>();
  }
  return *_hint;
}

void UIGraphicsSettingsPage::PlayHint() { Hint().Play(_scroll->Viewport(), _scroll->Content(), _grid->CellSize().Y); }

// Goes straight to PlayHint, past HintWanted and Count, so a preview neither depends on the
// showings left nor uses one up.
std::string UIGraphicsSettingsPage::PreviewScrollHint() {
  if (!_shown) return "open the Settings window on the Graphics tab first";
  _shown->PlayHint();
  return _shown->_scroll->Scrolls() ? "showing the scroll hint"
                                    : "showing the scroll hint; every tile fits, so the tiles do not move";
}
