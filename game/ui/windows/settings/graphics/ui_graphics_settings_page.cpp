/*
 * Shows the graphics settings as modes, option tiles and two cards that tell what one step down or
 * up would change, and applies the steps the player takes. The focus decides the view: with a tile
 * focused, the cards and bars describe that option, and without one the whole choice. Every change
 * goes to the settings, whose events lead to Refresh, which reads them all anew. Changes that take
 * time go through RunAsync, which lets only one run at once.
 */
#include "game/ui/windows/settings/graphics/ui_graphics_settings_page.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/app/shaders/shader_warmup.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/graphics/graphics_scroll_hint.hpp"
#include "game/ui/windows/settings/graphics/graphics_tiles_scroll.hpp"
#include "game/ui/windows/settings/graphics/graphics_widgets.hpp"
#include "game/ui/windows/settings/window_settings.hpp"

REGISTER_TYPE(UIGraphicsSettingsPage);

namespace {
// Indexed both by the value of GraphicsPreset and by the position in GraphicsChoice::Presets, so
// the three orders must agree.
constexpr Name ModeKeys[]{"graphics-mode-fast", "graphics-mode-economy", "graphics-mode-balance",
                          "graphics-mode-quality", "graphics-mode-maximum"};
// Indexed by the value of GraphicsTile, as is HintKeys. A new option needs an entry at the same
// place in both.
constexpr Name TileKeys[]{
    "graphics-tile-resolution", "graphics-tile-render-scale", "graphics-tile-shadows",   "Soft Shadows",
    "graphics-tile-textures",   "graphics-tile-fps",          "graphics-tile-footprints"};
constexpr Name HintKeys[]{"graphics-hint-resolution",   "graphics-hint-render-scale", "graphics-hint-shadows",
                          "graphics-hint-soft-shadows", "graphics-hint-textures",     "graphics-hint-fps",
                          "graphics-hint-footprints"};
// The names of the steps are indexed by the step itself, and StepName doesn't check the index.
// Each list therefore needs as many entries as GraphicsChoice::Count gives for its tile.
constexpr Name ShadowKeys[]{"graphics-shadows-low", "graphics-shadows-high", "graphics-shadows-ultra"};
constexpr Name TextureKeys[]{"graphics-textures-minimal", "graphics-textures-low", "graphics-textures-medium",
                             "graphics-textures-high"};
constexpr Name SoftKeys[]{"graphics-soft-off", "graphics-soft-on"};
constexpr Name FootprintsKeys[]{"graphics-footprints-off", "graphics-footprints-hero-only", "graphics-footprints-all"};
constexpr Name FootprintsWhoKeys[]{"graphics-footprints-who-off", "graphics-footprints-who-hero-only",
                                   "graphics-footprints-who-all"};

template <class... A> LocString PageText(Name key, A... values) { return LocString("Master", key, values...); }

std::string PercentText(float percent) { return fmt::format("{}%", RoundToInt(percent)); }

LocString StepName(GraphicsTile tile, int index) {
  switch (tile) {
    case GraphicsTile::Shadows: return PageText(ShadowKeys[index]);
    case GraphicsTile::SoftShadows: return PageText(SoftKeys[index]);
    case GraphicsTile::Textures: return PageText(TextureKeys[index]);
    case GraphicsTile::Footprints: return PageText(FootprintsKeys[index]);
    case GraphicsTile::Fps:
      return PageText("graphics-number", std::to_string(int(GraphicsChoice::FpsSteps[size_t(index)])));
    // Resolution and render scale share these steps. The scale is a share of 1, so 0.75 is shown
    // as 75%.
    default: return PageText("graphics-number", PercentText(GraphicsChoice::Scale(index) * 100));
  }
}

// An unknown value shows a dash over an empty bar, which tells it apart from a real 0%.
void ShowMeasure(UILocalizedLabel& label, UiRect& bar, std::optional<float> percent) {
  label.SetText(percent ? PercentText(*percent) : "-");
  SetBarFill(bar, percent.value_or(0) / 100);
}

// Less load or memory counts as better. The rounded numbers are compared, so the tint can't
// contradict the text: 41.6 against 42.3 is 42 against 42, and the line stays neutral. If either
// side is unknown, there is no line.
void AddCostLine(UIGraphicsDeltaCard& card, Name key, std::optional<float> next, std::optional<float> current) {
  using enum UIGraphicsDeltaCard::Tone;
  if (!next || !current) return;
  const int then = RoundToInt(*next), now = RoundToInt(*current);
  card.AddLine(PageText(key, then), then < now ? Better : then > now ? Worse : Neutral);
}

void ShowPresetCard(UIGraphicsDeltaCard& card, const GraphicsChoice& choice, int direction) {
  // Asks for a neighbour instead of adding the direction to an index, because the current choice
  // may match no preset. A negative result means that there is none on that side.
  const int index = choice.Neighbour(direction);
  if (index < 0) {
    card.ShowEdge(PageText(direction < 0 ? Name("graphics-edge-lightest") : Name("graphics-edge-heaviest")));
    return;
  }
  const GraphicsChoice target = GraphicsChoice::Of(GraphicsChoice::Presets[size_t(index)]);
  card.Show(PageText(ModeKeys[index]));
  AddCostLine(card, "graphics-load-value", target.Load(), choice.Load());
  AddCostLine(card, "graphics-memory-value", target.Memory(), choice.Memory());
  card.AddLine(PageText("graphics-tiles-change", choice.Differences(target)));
  // The note on the warm-up appears only when the step turns soft shadows on, not when they are on
  // already.
  if (target.SoftShadows() && !choice.SoftShadows()) card.AddLine(PageText("graphics-warmup-extra"));
}

void ShowValueCard(UIGraphicsDeltaCard& card, const GraphicsChoice& choice, GraphicsTile tile, int direction) {
  // With 3 steps and the last one chosen, index 2, a step up gives 3. That is outside the scale,
  // so the card shows the edge and can't be pressed.
  const int index = choice.Index(tile) + direction;
  if (index < 0 || index >= GraphicsChoice::Count(tile)) {
    card.ShowEdge(PageText(direction < 0 ? Name("graphics-edge-minimum") : Name("graphics-edge-maximum")));
    return;
  }
  // A trial copy with one option changed. The settings stay as they are until the card is pressed.
  const GraphicsChoice next = choice.With(tile, index);
  card.Show(StepName(tile, index));
  AddCostLine(card, "graphics-load-value", next.TileLoad(tile), choice.TileLoad(tile));
  AddCostLine(card, "graphics-memory-value", next.TileMemory(tile), choice.TileMemory(tile));
  // Index 1 means that soft shadows are on, so the card for turning them off has no such note.
  if (tile == GraphicsTile::SoftShadows && index == 1) card.AddLine(PageText("graphics-warmup-extra"));
  if (tile == GraphicsTile::Footprints) card.AddLine(PageText(FootprintsWhoKeys[index]));
}
}  // namespace

Name UIGraphicsSettingsPage::ModeKey(std::optional<GraphicsPreset> preset) {
  return preset ? ModeKeys[int(*preset)] : Name("graphics-mode-custom");
}

void UIGraphicsSettingsPage::Describe(Fields& f) {
  f("window", _window, Fill::Parent);
  f("modeButtons", _modes, Fill::Child);
  f("optionTiles", _tiles, Fill::Child);
  f("grid", _grid, Fill::Child);
  f("scroll", _scroll, Fill::Child);
  f("about", _title, Fill::Required);
  f("current", _value, Fill::Required);
  f("left", _left, Fill::Required);
  f("panel", _panel, Fill::Required);
  f("description", _description, Fill::Required);
  f("lower", _lower, Fill::Required);
  f("higher", _higher, Fill::Required);
  f("load", _load, Fill::Required);
  f("loadBar", _loadBar, Fill::Required);
  f("memory", _memory, Fill::Required);
  f("memoryBar", _memoryBar, Fill::Required);
  f("panelWidth", _panelWidth);
  f("narrowPanelWidth", _narrowPanelWidth);
  f("wideCanvasWidth", _wideCanvasWidth);
  f("panelGap", _panelGap);
  f("minTileWidth", _minTileWidth);
  f("minTileHeight", _minTileHeight);
}

void UIGraphicsSettingsPage::Validate(Checker& check) const {
  // The button after the presets stands for a custom choice. Refresh and OnModeClicked recognise
  // it by its index, which equals the number of presets.
  check.Expect(_modes.size() == GraphicsChoice::Presets.size() + 1, "needs a button for each preset, and one more");
  check.Expect(_tiles.size() == GraphicsChoice::Tiles.size(), "needs a tile for each option");
}

void UIGraphicsSettingsPage::OnCreated() {
  _settings = &Facade::Storage->SharedStorage->Settings;
  for (size_t i = 0; i < _modes.size(); ++i) _modes[i]->Button().Clicked.Add(this, [this, i] { OnModeClicked(i); });
  for (GraphicsTile kind : GraphicsChoice::Tiles) {
    // Tiles are looked up by the value of the option, so their order in the scene must follow
    // GraphicsTile.
    UIGraphicsTile& tile = *_tiles[size_t(kind)];
    // A click on a tile only moves the focus; the value changes through the cards.
    tile.Button().Clicked.Add(this, [this, kind] { Focus(kind); });
    // Keys or a gamepad can select a tile that is scrolled out of view, so the list brings it in.
    tile.SelectedByNavigation.Add(this,
                                  [this](UIGraphicsTile& selected) { _scroll->Reveal(selected.Button().Area()); });
  }
  // A player who has scrolled needs no hint: the counter becomes 3, which is not below the 2
  // showings, so ShowingsLeft turns false for good unless the counter is reset.
  _scroll->ScrolledByPlayer.Add(&GraphicsScrollHint::NoteScrolledByPlayer);
  _window->Opening.Add(this, [this](WindowBase&) { _hintShownThisOpening = false; });
  _lower->Button().Clicked.Add(this, [this] { OnDeltaClicked(-1); });
  _higher->Button().Clicked.Add(this, [this] { OnDeltaClicked(+1); });
  // Redraws after a change from anywhere, so code that writes an option needn't call Refresh. A
  // change of several options can redraw the page several times.
  for (auto* option : GraphicsChoice::Options(*_settings)) option->ValueChanged.Add(this, [this](auto&) { Refresh(); });
  Refresh();
}

// An empty value returns to the view of the whole mode.
void UIGraphicsSettingsPage::Focus(std::optional<GraphicsTile> tile) {
  _focus = tile;
  Refresh();
}

void UIGraphicsSettingsPage::Refresh() {
  const GraphicsChoice choice = GraphicsChoice::From(*_settings);
  // Without a matching preset the index is one past the last, so the custom button lights up: with
  // five presets, the one at 5.
  const size_t mode = choice.Preset() ? size_t(*choice.Preset()) : GraphicsChoice::Presets.size();
  for (size_t i = 0; i < _modes.size(); ++i) _modes[i]->SetActive(i == mode);
  for (GraphicsTile kind : GraphicsChoice::Tiles) {
    UIGraphicsTile& tile = *_tiles[size_t(kind)];
    tile.SetValue(StepName(kind, choice.Index(kind)));
    tile.SetGauge(choice.Index(kind), GraphicsChoice::Count(kind));
    // An empty focus equals no option, so in the mode view no tile is marked.
    tile.SetSelected(_focus == kind);
  }
  if (_focus)
    ShowTile(choice, *_focus);
  else
    ShowMode(choice);
  // The bars follow the same focus as the cards, so all the numbers on the panel speak of the same
  // thing.
  ShowMeasure(*_load, *_loadBar, _focus ? choice.TileLoad(*_focus) : choice.Load());
  ShowMeasure(*_memory, *_memoryBar, _focus ? choice.TileMemory(*_focus) : choice.Memory());
  _needsLayout = true;  // a gamepad must skip a card that can't be pressed any more
}

void UIGraphicsSettingsPage::ShowMode(const GraphicsChoice& choice) {
  _title->Subscribe(PageText("graphics-mode-title"));
  _description->Subscribe(PageText("graphics-mode-description-all"));
  _value->Subscribe(PageText(ModeKey(choice.Preset())));
  ShowPresetCard(*_lower, choice, -1);
  ShowPresetCard(*_higher, choice, +1);
}

void UIGraphicsSettingsPage::ShowTile(const GraphicsChoice& choice, GraphicsTile tile) {
  _title->Subscribe(PageText(TileKeys[int(tile)]));
  _description->Subscribe(PageText(HintKeys[int(tile)]));
  _value->Subscribe(StepName(tile, choice.Index(tile)));
  ShowValueCard(*_lower, choice, tile, -1);
  ShowValueCard(*_higher, choice, tile, +1);
}

// The custom button has nothing to apply. It only drops the focus, which brings back the cards of
// the modes.
void UIGraphicsSettingsPage::OnModeClicked(size_t index) {
  if (index < GraphicsChoice::Presets.size())
    ApplyPreset(index);
  else
    Focus(std::nullopt);
}

void UIGraphicsSettingsPage::OnDeltaClicked(int direction) {
  // Read anew from the settings, and checked against the ends of the scale once more below, so a
  // press counts from the value in force and not from what the card showed.
  const GraphicsChoice choice = GraphicsChoice::From(*_settings);
  // Without a focused tile the cards stand for presets, so the step goes to the neighbouring one
  // and does nothing at the end.
  if (!_focus) {
    if (const int target = choice.Neighbour(direction); target >= 0) ApplyPreset(size_t(target));
    return;
  }
  const int next = choice.Index(*_focus) + direction;
  if (next < 0 || next >= GraphicsChoice::Count(*_focus)) return;
  // Soft shadows need the shader warm-up, which takes time, so they go through RunAsync. The other
  // options are written at once, but not while such a change is running, as the two could mix.
  if (_focus == GraphicsTile::SoftShadows)
    RunAsync({this, [next] { return ShaderWarmup::ChangeSoftShadowsAsync(next == 1); }}).Detach();
  else if (!_busy)
    choice.With(*_focus, next).ApplyTo(*_settings);
}

void UIGraphicsSettingsPage::ApplyPreset(size_t index) {
  auto apply = [this, index] {
    // Cleared inside the action, so a click that RunAsync drops leaves the view as it was.
    _focus.reset();
    return GraphicsChoice::Of(GraphicsChoice::Presets[index]).ApplyAsync(*_settings);
  };
  RunAsync({this, apply}).Detach();
}

// Runs one change at a time. Calls made in the meantime are dropped, not queued.
Task<> UIGraphicsSettingsPage::RunAsync(Callback<Task<bool>()> action) {
  // Sets the flag and tells whether it was set already. A refused call leaves before the Finally
  // block exists, so it can't clear the flag of the change that is running.
  if (std::exchange(_busy, true)) co_return;
  // Runs after a failure too, so the page doesn't stay locked. The redraw is needed even if no
  // option has changed, because ApplyPreset drops the focus without drawing.
  Finally done{[this] {
    _busy = false;
    if (Alive()) Refresh();
  }};
  // The result isn't needed: Refresh reads the settings, and so shows what was really applied.
  co_await action();
}
