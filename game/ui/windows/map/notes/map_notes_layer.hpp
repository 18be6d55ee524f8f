// The player's notes on the world map: their pins, the tap that starts a new note, and functions for the editor and the
// list.
#pragma once
#include <memory>

#include "engine/ui/pointer_event.hpp"
#include "game/save/schema/map/map.hpp"
#include "game/ui/windows/map/notes/map_note_catalog.hpp"

class MapNotesPin;
class Sprite;
class UiButton;
class UiText;
class Window_Map;

// It is on the surface that is dragged, so it gets a click even after a drag. How far the pointer has moved decides
// whether that was a tap.
class MapNotesLayer : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
 public:
  MapNotesLayer();
  ~MapNotesLayer() override;

  static CharacterStorage& Character();
  static MapNotes& Notes();
  static Vec3 PositionOf(const MapNote& note) { return {note.X, 0, note.Z}; }
  Ref<MapNote> SelectedNote() const;
  std::optional<LocString> RegionOf(const MapNote& note) const;
  LocString DescriptionOf(const MapNote& note) const;  // its second line and its region; not set if it has neither
  Ptr<Sprite> IconSpriteOf(std::string_view id) const;
  Ptr<Sprite> CategorySpriteOf(MapNoteWordCategory category) const;

  static MapNote& Create(Vec3 worldPosition);  // without texts and without a pin
  void Show(MapNote& note);                    // to be called after the note was created or changed
  void Focus(const MapNote& note);
  void Highlight(const MapNote& note, float visibleRight);  // without its panel; scrolls it left of `visibleRight`
  void Delete(MapNote& note);
  void ShowDraft(Vec3 worldPosition);  // marks where a note is being written
  void HideDraft();

  void Tap(Vec2 screenPoint, const Camera* camera = nullptr);  // hides panels and selection, or else starts a note
  Task<> Compose(Ptr<MapNote> note, Vec3 worldPosition);       // null: a new note
  Task<> OpenList();

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  struct NoteIndicator;
  struct DraftIndicator;
  struct IconSprite {
    std::string Id;
    Ptr<::Sprite> Sprite;
    void Describe(Fields& f);
  };
  struct CategorySprite {
    MapNoteWordCategory Category{};
    Ptr<::Sprite> Sprite;
    void Describe(Fields& f);
  };

  NoteIndicator* IndicatorOf(const MapNote& note) const;
  void AddIndicator(MapNote& note);
  void ShowKindOfNotes();
  void RefreshPins();
  void RefreshBadge();

  Ref<Window_Map> _map;
  Ref<UiButton> _openList;
  Ref<SceneObject> _badge, _targetTemplate;
  Ref<UiText> _badgeCount;
  Ref<MapNotesPin> _pinTemplate;
  float _tapSlop = 30, _labelsMinZoom = 0.6f;
  std::vector<IconSprite> _icons;
  std::vector<CategorySprite> _categoryIcons;

  std::vector<std::unique_ptr<NoteIndicator>> _indicators;
  std::unique_ptr<DraftIndicator> _draft;
  int _pressed = 0;
  bool _multiTouch = false;  // whether a second finger came down after the first
};
