// The list of the hero's notes, with filters, sorted by age or region. A click on a row moves the map to its note.
#pragma once
#include <set>

#include "game/save/schema/map/map.hpp"
#include "game/ui/windows/map/notes/map_note_catalog.hpp"
#include "game/ui/windows/map/notes/map_notes_sheet.hpp"

class Sprite;
class Window_MapNotes_Row;

class Window_MapNotes : public MapNotesSheet {
 public:
  void Initialize(MapNotesLayer& layer);  // once

  void Describe(Fields& f) override;

 private:
  enum class Sort { Newest, Region };
  using NoteList = std::vector<Ptr<MapNote>>;

  void AddFilters();
  void SpawnSort(Sort sort, Ptr<Sprite> icon, std::string_view label);
  void Refresh();
  NoteList FilteredNotes() const;  // the newest first
  void SpawnSections(const NoteList& notes);
  void SpawnRow(Ptr<MapNote> note);
  void Highlight(const MapNote& note);

  Ref<Window_MapNotes_Row> _rowItemTemplate;
  Ref<UILocalizedLabel> _sectionTemplate, _empty;
  Ptr<Sprite> _regionIcon, _newestIcon;
  Ref<SceneObject> _filters;
  Ref<Transform> _templatesContainer, _coloursContainer, _categoriesContainer, _sortContainer, _rowsContainer;

  std::set<std::string_view> _templates, _colours;  // empty: all notes pass
  std::set<MapNoteWordCategory> _categories;
  Sort _sort = Sort::Newest;
  std::vector<std::pair<Ref<Window_MapNotes_Row>, Ptr<MapNote>>> _rows;
};
