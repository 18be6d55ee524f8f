/*
 * Puts the saved notes on the world map as pins and does the work on them for the editor and the
 * list. The notes themselves belong to the saved map; each entry of _indicators points to one of
 * them and tells the map its place, colour and texts. A tap on the sheet or a pin's edit action
 * leads to Compose, which opens the editor. The editor then calls Create for a new note, and Show
 * for a new or changed one. When the selection or the zoom changes, RefreshPins updates the ring
 * and labels of the pins.
 */
#include "game/ui/windows/map/notes/map_notes_layer.hpp"

#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/layers/map_region_layer.hpp"
#include "game/ui/windows/map/map_panels.hpp"
#include "game/ui/windows/map/notes/map_notes_pin.hpp"
#include "game/ui/windows/map/notes/window_map_note.hpp"
#include "game/ui/windows/map/notes/window_map_notes.hpp"
#include "game/ui/windows/map/pins/map_pin_board.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/ui/windows/map/zoom/map_zoom.hpp"

REGISTER_TYPE(MapNotesLayer);

struct MapNotesLayer::NoteIndicator : Entity, IMapIndicator {
  NoteIndicator(MapNotesLayer& layer, MapNote& note) : Layer(&layer), Note(&note) {}
  const Ref<MapNotesLayer> Layer;
  const Ptr<MapNote> Note;
  Ref<MapNotesPin> Pin;

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Notes; }
  ::Color Color() const override { return MapNoteCatalog::ColourOf(Note->Colour.Value()); }
  Task<Ptr<Sprite>> IconProvider() override { co_return nullptr; }  // MapNotesPin draws the icon
  Vec3 WorldPosition() const override { return PositionOf(*Note); }
  bool IsOverlay() const override { return true; }
  LocString Title() const override { return MapNoteCatalog::FirstLine(*Note); }
  LocString Description() const override { return Layer->DescriptionOf(*Note); }
  LocString ActionLabel() const override { return MapNoteCatalog::Ui("UI-Edit"); }
  Callback<void()> Action() override {
    return {this, [this] { Layer->Compose(Note, WorldPosition()).Detach(); }};
  }

  void Refresh() const {
    // Pin is empty until the map has made the visual under which it is cloned.
    if (!Pin) return;
    // A note with template A, word B and no second line gives "A|B||". Icon and colour aren't part
    // of this key, as the pin applies them on every call.
    const std::string text = fmt::format("{}|{}|{}|{}", Note->Template1.Value(), Note->Word1.Value(),
                                         Note->Template2.Value(), Note->Word2.Value());
    Pin->Set(Layer->IconSpriteOf(Note->Icon.Value()), Color(), text, Title(), MapNoteCatalog::SecondLine(*Note));
  }
};

// Marks the place of a note that isn't in the save yet, so it has a position but no note and no
// texts.
struct MapNotesLayer::DraftIndicator : Entity, IMapIndicator {
  explicit DraftIndicator(Vec3 position) : Position(position) {}
  const Vec3 Position;

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::AlwaysVisible; }
  Task<Ptr<Sprite>> IconProvider() override { co_return nullptr; }
  Vec3 WorldPosition() const override { return Position; }
  bool IsOverlay() const override { return true; }
};

// Both are defined here because the header only declares the two indicator types, and a unique_ptr
// needs the whole type to delete its object.
MapNotesLayer::MapNotesLayer() = default;
MapNotesLayer::~MapNotesLayer() = default;

void MapNotesLayer::IconSprite::Describe(Fields& f) {
  f("id", Id);
  f("sprite", Sprite);
}

void MapNotesLayer::CategorySprite::Describe(Fields& f) {
  f("category", Category);
  f("sprite", Sprite);
}

void MapNotesLayer::Describe(Fields& f) {
  f("map", _map, Fill::Parent);
  f("openList", _openList, Fill::Required);
  f("badge", _badge, Fill::Required);
  f("badgeCount", _badgeCount, Fill::Required);
  f("pinTemplate", _pinTemplate, Fill::Required);
  f("targetTemplate", _targetTemplate, Fill::Required);
  f("tapSlop", _tapSlop);
  f("labelsMinZoom", _labelsMinZoom);
  f("icons", _icons);
  f("categoryIcons", _categoryIcons);
}

CharacterStorage& MapNotesLayer::Character() { return Facade::Storage->CurrentCharacterStorage(); }
MapNotes& MapNotesLayer::Notes() { return Window_Map::Saved().MapNotes; }

Ref<MapNote> MapNotesLayer::SelectedNote() const {
  // The selection may be an indicator of another kind; the result is then null, as it is when
  // nothing is selected.
  const auto indicator = _map->Pins().SelectedIndicator().As<NoteIndicator>();
  return indicator ? indicator->Note.Get() : nullptr;
}

std::optional<LocString> MapNotesLayer::RegionOf(const MapNote& note) const {
  return _map->Regions().FoundRegionNameAt(PositionOf(note));
}

LocString MapNotesLayer::DescriptionOf(const MapNote& note) const {
  const LocString line = MapNoteCatalog::SecondLine(note);
  const std::optional<LocString> region = RegionOf(note);
  if (!region) return line;
  // The line and the region are joined by a localised text, so each language can decide on their
  // order.
  return line.IsSet() ? LocString(MapNoteCatalog::Table, "UI-LineAndPlace", line, *region) : *region;
}

// An id that isn't in _icons gives null, for which the pin and the editor's preview turn their
// image off.
Ptr<Sprite> MapNotesLayer::IconSpriteOf(std::string_view id) const {
  const auto found = std::ranges::find(_icons, id, &IconSprite::Id);
  return found == _icons.end() ? nullptr : found->Sprite;
}

Ptr<Sprite> MapNotesLayer::CategorySpriteOf(MapNoteWordCategory category) const {
  const auto found = std::ranges::find(_categoryIcons, category, &CategorySprite::Category);
  return found == _categoryIcons.end() ? nullptr : found->Sprite;
}

void MapNotesLayer::OnCreated() {
  _openList->Clicked.Add(this, &MapNotesLayer::OpenList);
  _map->Pins().SelectionChanged.Add(this, &MapNotesLayer::RefreshPins);
  _map->Zoom().ZoomChanged.Add(this, &MapNotesLayer::RefreshPins);
}

void MapNotesLayer::OnFirstFrame() {
  // Without a world there are no pins, but the badge still counts the saved notes.
  if (_map->HasWorld())
    for (MapNote& note : Notes().Items()) AddIndicator(note);
  RefreshBadge();
  RefreshPins();
}

MapNotesLayer::NoteIndicator* MapNotesLayer::IndicatorOf(const MapNote& note) const {
  // Compares addresses, so the note must be the object in the save itself. A copy with the same
  // texts isn't found.
  const auto found = std::ranges::find(_indicators, &note, [](auto& indicator) { return indicator->Note.Get(); });
  return found == _indicators.end() ? nullptr : found->get();
}

void MapNotesLayer::AddIndicator(MapNote& note) {
  // The map is given the plain address of the indicator. It stays the same when the vector grows,
  // because each indicator is allocated on its own.
  NoteIndicator& indicator = *_indicators.emplace_back(std::make_unique<NoteIndicator>(*this, note));
  indicator.Pin = &Clone(*_pinTemplate, Place::Under(_map->Pins().AddIndicator(&indicator).Visual()));
  indicator.Refresh();
}

void MapNotesLayer::RefreshPins() {
  // With the default of 0.6, at a zoom of 0.5 only the selected pin shows its labels; at 0.6 all
  // pins do, unless the regions view is on.
  const bool showLabels = !_map->Zoom().IsRegionsView() && _map->Zoom().Value() >= _labelsMinZoom;
  const Ref<MapNote> selected = SelectedNote();
  for (auto& indicator : _indicators)
    if (indicator->Pin) indicator->Pin->SetState(indicator->Note.Get() == selected.Get(), showLabels);
}

void MapNotesLayer::RefreshBadge() {
  _badge->SetActive(Notes().Count() > 0);
  _badgeCount->SetText(std::to_string(Notes().Count()));
}

MapNote& MapNotesLayer::Create(Vec3 worldPosition) {
  MapNote& note = Notes().Create();
  // The height is dropped: (12, 7, 30) comes back from PositionOf as (12, 0, 30).
  note.X = worldPosition.X;
  note.Z = worldPosition.Z;
  note.CreatedAt = Facade::DateTimeProvider->UtcNow();
  return note;
}

void MapNotesLayer::Show(MapNote& note) {
  if (NoteIndicator* indicator = IndicatorOf(note)) {
    _map->Pins().RefreshIndicator(indicator);
    indicator->Refresh();
  } else {
    AddIndicator(note);
  }
  // A new pin needs this, since AddIndicator sets its looks but not whether it is selected or
  // shows its labels.
  RefreshPins();
  RefreshBadge();
  Focus(note);
}

void MapNotesLayer::ShowKindOfNotes() {
  // Adds the notes to the filter and leaves the other kinds as they are. Without it, the pin about
  // to be selected or highlighted could be filtered out.
  _map->Pins().SetFilterIcons(_map->Pins().FilterIcons() | MapIndicatorFlags::Notes);
}

void MapNotesLayer::Focus(const MapNote& note) {
  NoteIndicator* indicator = IndicatorOf(note);
  if (!indicator) return;
  ShowKindOfNotes();
  _map->Pins().Select(indicator);
}

void MapNotesLayer::Highlight(const MapNote& note, float visibleRight) {
  NoteIndicator* indicator = IndicatorOf(note);
  if (!indicator) return;
  ShowKindOfNotes();
  _map->Pins().Highlight(indicator);
  _map->RecenterLeftOf(PositionOf(note), visibleRight).Detach();
}

void MapNotesLayer::Delete(MapNote& note) {
  // Keeps a pointer of its own to the note, because the one in the indicator goes in the erase
  // below, while `note` is still used for Remove.
  const Ptr<MapNote> held = &note;
  _map->Panels().HidePanels();
  if (NoteIndicator* indicator = IndicatorOf(note)) {
    // The map has to let go of the indicator before the erase destroys it.
    _map->Pins().RemoveIndicator(indicator);
    std::erase_if(_indicators, [&](auto& one) { return one.get() == indicator; });
  }
  Notes().Remove(note);
  RefreshBadge();
}

void MapNotesLayer::ShowDraft(Vec3 worldPosition) {
  // The editor calls this on each refresh, so just the first call makes the mark. To move it, call
  // HideDraft first.
  if (_draft) return;
  _draft = std::make_unique<DraftIndicator>(worldPosition);
  Clone(*_targetTemplate, Place::Under(_map->Pins().AddIndicator(_draft.get()).Visual()));
}

void MapNotesLayer::HideDraft() {
  // Does nothing without a draft, so the editor can call it both when the note is placed and when
  // the window closes.
  if (_draft) _map->Pins().RemoveIndicator(_draft.get());
  _draft.reset();
}

void MapNotesLayer::OnPointerDown(PointerEvent&) {
  // The flag is cleared at the start of a gesture, not at its end, since the clicks must still see
  // it. Two fingers down count 1, then 2 and set it; after both are up it is still set, and the
  // next first press clears it.
  if (_pressed == 0) _multiTouch = false;
  if (++_pressed > 1) _multiTouch = true;
}

// The count stops at 0. At -1, the next press would not be taken for the first one and would leave
// _multiTouch as it was.
void MapNotesLayer::OnPointerUp(PointerEvent&) { _pressed = std::max(_pressed - 1, 0); }

void MapNotesLayer::OnPointerClick(PointerEvent& event) {
  if (event.Button != PointerButton::Left || _multiTouch) return;
  // The slop is in canvas units and the positions are in screen pixels: 30 at a scale of 1.5
  // allows a move of up to 45 pixels.
  if (Distance(event.Position, event.PressPosition) > _tapSlop * _map->Canvas().ScaleFactor()) return;
  Tap(event.Position, event.PressCamera.Get());
}

void MapNotesLayer::Tap(Vec2 screenPoint, const Camera* camera) {
  // A tap that closes a panel does only that; it takes another one to start a note.
  if (_map->Panels().HidePanels() || !_map->HasWorld()) return;
  const std::optional<Vec2> onSheet = _map->Content().ScreenToLocal(screenPoint, camera);
  if (onSheet && _map->Content().LocalRect().Contains(*onSheet))
    Compose(nullptr, _map->ScreenToWorld(screenPoint, camera)).Detach();
}

Task<> MapNotesLayer::Compose(Ptr<MapNote> note, Vec3 worldPosition) {
  _map->Panels().HidePanels();
  const auto editor = co_await WindowManager::OpenWindowAsync(WindowOf<Window_MapNote>);
  // The map may have been closed while the window was opening, so no member may be used before
  // this test.
  if (!Alive()) co_return;
  // Hands over the layer, without which the sheet closes itself in its next frame.
  editor->Initialize(*this, note, worldPosition);
  _map->RecenterLeftOf(worldPosition, editor->SheetLeft()).Detach();
}

Task<> MapNotesLayer::OpenList() {
  const auto list = co_await WindowManager::OpenWindowAsync(WindowOf<Window_MapNotes>);
  if (Alive()) list->Initialize(*this);
}
