// Where a note is written or changed: its lines from templates and words, its icon and its colour.
#pragma once
#include "game/save/schema/map/map.hpp"
#include "game/ui/windows/map/notes/map_note_draft.hpp"
#include "game/ui/windows/map/notes/map_notes_sheet.hpp"

class MapNotesSlot;
class UiGraphic;
class UiImage;

class Window_MapNote : public MapNotesSheet {
 public:
  void Initialize(MapNotesLayer& layer, Ptr<MapNote> note, Vec3 position);  // once; null: a new note at `position`

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  using Slot = MapNoteDraft::Slot;
  // One of the note's two lines on the sheet. Both use this struct, so ShowLine can fill either
  // from the draft line and the slots passed with it.
  struct LineRow {
    Ref<UILocalizedLabel> Text;
    Ref<MapNotesSlot> Template, Word;
    // No value is distinct from an empty string, so a line not shown yet can be told from one
    // shown empty.
    std::optional<std::string> Shown;
  };

  void Bind(UiButton& button, Callback<void()> change);
  void Build();
  void BuildWords();
  void Refresh();
  void ShowLine(LineRow& row, const MapNoteDraft::Line& line, Slot templateSlot, Slot wordSlot) const;
  void ShowHint();
  void LeadFocus();
  bool IsFull() const;
  void Place();
  void Delete();

  Ref<UiGraphic> _previewRing;
  Ref<UiImage> _previewIcon;
  LineRow _row1, _row2;
  Ref<SceneObject> _line2, _templatesSection, _wordsSection, _done;
  Ref<Transform> _templatesContainer, _categoriesContainer, _wordsContainer, _iconsContainer, _coloursContainer;
  Ref<UiButton> _addLine2, _removeLine2, _place, _delete;
  Ref<UILocalizedLabel> _placeLabel, _hint;
  Color _lineColor = Color::White, _placeholderColor = Color::FromBytes(188, 176, 160);

  // May be null, since Initialize accepts null for a new note; `_position` then says where that
  // note goes.
  Ptr<MapNote> _note;
  Vec3 _position;
  MapNoteDraft _draft;
  std::optional<MapNoteWordCategory> _wordsShown;
  std::optional<Slot> _slotShown;
  // A view doesn't own its characters, so the text assigned here must outlive its use.
  std::string_view _hintShown;
};
