/*
 * Lists the saved notes and narrows them by template, colour and the category of their first word.
 * Initialize builds the chips and swatches once. Their callbacks change only the chosen sets or
 * `_sort`; the list follows because Refresh is subscribed to the options' Picked event. Refresh
 * throws all rows away and builds them anew from FilteredNotes, either flat or under region
 * headings. `_rows` pairs each row with its note, so that Highlight can move the selection without
 * a rebuild.
 */
#include "game/ui/windows/map/notes/window_map_notes.hpp"

#include "engine/localisation/collation.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/ui/windows/map/notes/map_notes_layer.hpp"
#include "game/ui/windows/map/notes/map_notes_widgets.hpp"
#include "game/ui/windows/map/notes/window_map_notes_row.hpp"

REGISTER_TYPE(Window_MapNotes);

namespace {
std::string_view TemplateOfNote(const MapNote& note) { return note.Template1.Value(); }
std::string_view ColourOfNote(const MapNote& note) { return note.Colour.Value(); }
// Only the first word decides the category; a second word has no influence on the filter.
MapNoteWordCategory CategoryOfNote(const MapNote& note) { return MapNoteCatalog::CategoryOf(note.Word1.Value()); }

template <class T> int CountNotes(T (*valueOf)(const MapNote&), T value) {
  int count = 0;
  for (const MapNote& note : MapNotesLayer::Notes().Items()) count += valueOf(note) == value;
  return count;
}

// An empty set lets everything through. Within a set one match is enough, while FilteredNotes
// demands a pass from all three sets: with two templates and one colour chosen, a note needs
// either template and that colour.
template <class T> bool LetsThrough(const std::set<T>& chosen, T value) {
  return chosen.empty() || chosen.contains(value);
}

// The callback keeps a reference to the set, so the set must live as long as the chip; here the
// sets are members of the window. The value is copied, because the loop variable it comes from is
// gone by the time of a click.
template <class T> Callback<void()> Toggling(Component* owner, std::set<T>& chosen, T value) {
  return {owner, [&chosen, value] {
            // erase returns 0 if the value wasn't there, and only then is it inserted, so each
            // call flips the choice.
            if (!chosen.erase(value)) chosen.insert(value);
          }};
}

template <class T> Callback<bool()> IsAmong(Component* owner, const std::set<T>& chosen, T value) {
  return {owner, [&chosen, value] { return chosen.contains(value); }};
}
}  // namespace

void Window_MapNotes::Describe(Fields& f) {
  MapNotesSheet::Describe(f);
  f("rowItemTemplate", _rowItemTemplate, Fill::Required);
  f("sectionTemplate", _sectionTemplate, Fill::Required);
  f("empty", _empty, Fill::Required);
  f("regionIcon", _regionIcon);
  f("newestIcon", _newestIcon);
  f("filters", _filters, Fill::Required);
  f("templatesContainer", _templatesContainer, Fill::Required);
  f("coloursContainer", _coloursContainer, Fill::Required);
  f("categoriesContainer", _categoriesContainer, Fill::Required);
  f("sortContainer", _sortContainer, Fill::Required);
  f("rowsContainer", _rowsContainer, Fill::Required);
}

void Window_MapNotes::Initialize(MapNotesLayer& layer) {
  // Must come first: the filters and rows ask the layer for sprites, and Refresh returns at once
  // while it is null.
  _layer = &layer;
  _title->Subscribe(MapNoteCatalog::Ui("UI-Title-List"));
  AddFilters();
  SpawnSort(Sort::Newest, _newestIcon, "UI-Newest");
  SpawnSort(Sort::Region, _regionIcon, "UI-ByRegion");
  _filters->SetActive(MapNotesLayer::Notes().Count() > 0);
  _options->Picked.Add(this, &Window_MapNotes::Refresh);
  // Fills the list for the first time, without waiting for a pick. The focus below needs the rows
  // this makes.
  Refresh();
  if (!_rows.empty()) Focus = &_rows.front().first->Button().Object();
}

// Offers only filters that at least one note matches.
void Window_MapNotes::AddFilters() {
  for (auto [key, icon] : MapNoteCatalog::Templates)
    if (const int count = CountNotes(&TemplateOfNote, key))
      _options
          ->AddChip(*_templatesContainer, key, Toggling(this, _templates, key), IsAmong(this, _templates, key), count)
          .Set(_layer->IconSpriteOf(icon), MapNoteCatalog::TemplateText(key));

  for (auto [id, paint] : MapNoteCatalog::Colours)
    if (CountNotes(&ColourOfNote, id))
      _options->AddSwatch(*_coloursContainer, id, paint, Toggling(this, _colours, id), IsAmong(this, _colours, id));

  for (MapNoteWordCategory category : MapNoteCatalog::Categories)
    if (const int count = CountNotes(&CategoryOfNote, category))
      _options
          ->AddChip(*_categoriesContainer, EnumName(category), Toggling(this, _categories, category),
                    IsAmong(this, _categories, category), count)
          .Set(_layer->CategorySpriteOf(category), MapNoteCatalog::CategoryText(category));
}

// Both chips compare themselves with the same `_sort`, so exactly one counts as chosen, and
// picking the chosen one again changes nothing.
void Window_MapNotes::SpawnSort(Sort sort, Ptr<Sprite> icon, std::string_view label) {
  _options
      ->AddChip(*_sortContainer, EnumName(sort), {this, [this, sort] { _sort = sort; }},
                {this, [this, sort] { return _sort == sort; }})
      .Set(std::move(icon), MapNoteCatalog::Ui(label));
}

void Window_MapNotes::Refresh() {
  if (!_layer) return;
  _options->Refresh();
  TransformExtensions::DestroyAllChild(*_rowsContainer);
  // The entries refer to the rows just destroyed, so they must go before SpawnRow adds new ones.
  _rows.clear();

  const NoteList notes = FilteredNotes();
  if (_sort == Sort::Region)
    SpawnSections(notes);
  else
    for (auto& note : notes) SpawnRow(note);

  _empty->Object().SetActive(_rows.empty());
  // Tells a hero without notes apart from filters that no note passes.
  _empty->Subscribe(MapNoteCatalog::Ui(MapNotesLayer::Notes().Count() == 0 ? "UI-Empty" : "UI-EmptyFiltered"));
}

Window_MapNotes::NoteList Window_MapNotes::FilteredNotes() const {
  NoteList notes;
  for (MapNote& note : MapNotesLayer::Notes().Items())
    if (LetsThrough(_templates, TemplateOfNote(note)) && LetsThrough(_colours, ColourOfNote(note)) &&
        LetsThrough(_categories, CategoryOfNote(note)))
      notes.push_back(&note);
  // Compares by creation time in descending order. Notes with equal times keep their order in the
  // save, so the list doesn't jump between refreshes.
  std::ranges::stable_sort(notes, std::greater(), [](auto& note) { return note->CreatedAt.Value(); });
  return notes;
}

// Regions with the same name share a section. Notes without a region come last.
void Window_MapNotes::SpawnSections(const NoteList& notes) {
  struct Section {
    std::optional<std::string> Text;
    LocString Heading;
    NoteList Notes;
  };
  std::vector<Section> sections;
  for (auto& note : notes) {
    const std::optional<LocString> region = _layer->RegionOf(*note);
    const std::optional<std::string> text = region ? std::optional(region->Resolve()) : std::nullopt;
    // Two missing texts compare equal, so all notes without a region gather in one section. The
    // notes arrive newest first and are appended, which keeps that order within each section.
    auto section = std::ranges::find(sections, text, &Section::Text);
    // Adding to the vector can move its elements, so the iterator is taken anew from insert before
    // it is used below.
    if (section == sections.end())
      section = sections.insert(section, {text, region.value_or(MapNoteCatalog::Ui("UI-UnknownLands"))});
    section->Notes.push_back(note);
  }
  // A section without text is never less than another, which puts it last: "Marsh", none, "Forest"
  // becomes "Forest", "Marsh", none. Names that compare equal stay in the order of their newest
  // notes.
  std::ranges::stable_sort(sections, [](const Section& a, const Section& b) {
    return a.Text && (!b.Text || CompareIgnoringCase(*a.Text, *b.Text, Localisation::Selected().Rules) < 0);
  });

  for (const Section& section : sections) {
    Clone(*_sectionTemplate, Place::Under(*_rowsContainer)).Subscribe(section.Heading);
    for (auto& note : section.Notes) SpawnRow(note);
  }
}

void Window_MapNotes::SpawnRow(Ptr<MapNote> note) {
  Window_MapNotes_Row& row = Clone(*_rowItemTemplate, Place::Under(*_rowsContainer));
  row.Object().Name = "row";
  row.Set(_layer->IconSpriteOf(note->Icon.Value()), MapNoteCatalog::ColourOf(note->Colour.Value()),
          MapNoteCatalog::FirstLine(*note), _layer->DescriptionOf(*note), _layer->SelectedNote().Get() == note.Get());
  row.Button().Clicked.Add(this, [this, note] { Highlight(*note); });
  // The row is stored with its note so that Highlight can find which row to mark.
  _rows.emplace_back(&row, note);
}

// Rows are matched by the note's address, so pass the listed note itself; a copy with the same
// content would leave every row unmarked.
void Window_MapNotes::Highlight(const MapNote& note) {
  if (!_layer) return;
  _layer->Highlight(note, SheetLeft());
  for (auto& [row, shown] : _rows) row->SetSelected(shown.Get() == &note);
}
