/*
 * Lets the player write a new note or change a saved one. All choices go into _draft, and the note
 * itself is written only by Place. Each press changes the draft and then runs Refresh, which
 * brings the whole sheet in line with it, from the chips and the preview to the hint and the
 * focus. Build adds the fixed options once, while the word chips are made anew when the category
 * changes. Initialize must come first, as Refresh, Place and Delete do nothing without a layer.
 */
#include "game/ui/windows/map/notes/window_map_note.hpp"

#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/map/notes/map_notes_layer.hpp"
#include "game/ui/windows/map/notes/map_notes_widgets.hpp"

REGISTER_TYPE(Window_MapNote);

void Window_MapNote::Describe(Fields& f) {
  MapNotesSheet::Describe(f);
  f("previewRing", _previewRing, Fill::Required);
  f("previewIcon", _previewIcon, Fill::Required);
  f("line1Text", _row1.Text, Fill::Required);
  f("template1", _row1.Template, Fill::Required);
  f("word1", _row1.Word, Fill::Required);
  f("line2", _line2, Fill::Required);
  f("line2Text", _row2.Text, Fill::Required);
  f("template2", _row2.Template, Fill::Required);
  f("word2", _row2.Word, Fill::Required);
  f("addLine2", _addLine2, Fill::Required);
  f("removeLine2", _removeLine2, Fill::Required);
  f("templatesSection", _templatesSection, Fill::Required);
  f("templatesContainer", _templatesContainer, Fill::Required);
  f("wordsSection", _wordsSection, Fill::Required);
  f("categoriesContainer", _categoriesContainer, Fill::Required);
  f("wordsContainer", _wordsContainer, Fill::Required);
  f("done", _done, Fill::Required);
  f("iconsContainer", _iconsContainer, Fill::Required);
  f("coloursContainer", _coloursContainer, Fill::Required);
  f("place", _place, Fill::Required);
  f("placeLabel", _placeLabel, Fill::Required);
  f("delete", _delete, Fill::Required);
  f("hint", _hint, Fill::Required);
  f("lineColor", _lineColor);
  f("placeholderColor", _placeholderColor);
}

void Window_MapNote::OnCreated() {
  MapNotesSheet::OnCreated();
  for (auto [widget, slot] : {std::pair(_row1.Template, Slot::Template1), std::pair(_row1.Word, Slot::Word1),
                              std::pair(_row2.Template, Slot::Template2), std::pair(_row2.Word, Slot::Word2)})
    Bind(widget->Button(), {this, [this, slot] { _draft.Select(slot); }});
  Bind(*_addLine2, {this, [this] { _draft.AddLine2(); }});
  Bind(*_removeLine2, {this, [this] { _draft.RemoveLine2(); }});
  _options->Picked.Add(this, &Window_MapNote::Refresh);
  _place->Clicked.Add(this, &Window_MapNote::Place);
  _delete->Clicked.Add(this, &Window_MapNote::Delete);
  // However the window is closed, the mark on the map goes with it. The layer may already be gone
  // if the map was closed first.
  Closed.Add(this, [this](WindowBase&) {
    if (_layer) _layer->HideDraft();
  });
}

// For the window's own buttons. The options don't need it, as their Picked event leads to Refresh
// too.
void Window_MapNote::Bind(UiButton& button, Callback<void()> change) {
  button.Clicked.Add(this, [this, change] {
    change();
    Refresh();
  });
}

void Window_MapNote::Initialize(MapNotesLayer& layer, Ptr<MapNote> note, Vec3 position) {
  // Build and Refresh use the layer, the note and the draft, so these are set first. Call this
  // once for a window: Build adds its options without removing earlier ones.
  _layer = &layer;
  _note = note;
  _position = position;
  if (note) _draft = MapNoteDraft(*note);
  _title->Subscribe(MapNoteCatalog::Ui(note ? "UI-Title-Edit" : "UI-Title-New"));
  _placeLabel->Subscribe(MapNoteCatalog::Ui(note ? "UI-Save" : "UI-Place"));
  _delete->Object().SetActive(bool(note));
  Build();
  Refresh();
}

void Window_MapNote::Build() {
  for (auto [key, icon] : MapNoteCatalog::Templates)
    _options
        ->AddChip(*_templatesContainer, key, {this, [this, key] { _draft.PickTemplate(key); }},
                  {this, [this, key] { return _draft.EditedLine().Template == key; }})
        .Set(_layer->IconSpriteOf(icon), MapNoteCatalog::TemplateText(key));

  for (MapNoteWordCategory category : MapNoteCatalog::Categories)
    _options
        ->AddChip(*_categoriesContainer, EnumName(category), {this, [this, category] { _draft.Category = category; }},
                  {this, [this, category] { return _draft.Category == category; }})
        .Set(_layer->CategorySpriteOf(category), MapNoteCatalog::CategoryText(category));

  for (std::string_view icon : MapNoteCatalog::Icons)
    _options
        ->AddChip(*_iconsContainer, icon, {this, [this, icon] { _draft.ChosenIcon = icon; }},
                  {this, [this, icon] { return _draft.Icon() == icon; }})
        .Set(_layer->IconSpriteOf(icon), {});

  for (auto [id, paint] : MapNoteCatalog::Colours)
    _options->AddSwatch(*_coloursContainer, id, paint, {this, [this, id] { _draft.Colour = id; }},
                        {this, [this, id] { return _draft.Colour == id; }});
}

void Window_MapNote::BuildWords() {
  // The chips of the previous category go first, or the new words would be added after them.
  TransformExtensions::DestroyAllChild(*_wordsContainer);
  for (const std::string& key : MapNoteCatalog::KnownWords(_draft.Category, MapNotesLayer::Character()))
    _options
        ->AddWordChip(*_wordsContainer, key, {this, [this, key] { _draft.PickWord(key); }},
                      {this, [this, key] { return _draft.EditedLine().Word == key; }})
        .Set(nullptr, MapNoteCatalog::WordText(key));
}

void Window_MapNote::Refresh() {
  if (!_layer) return;
  // Comes before the options are refreshed, so that new word chips get their state in the same
  // pass. The category can change by a chip or by selecting a slot whose word is in another one.
  if (std::exchange(_wordsShown, _draft.Category) != _draft.Category) BuildWords();
  _options->Refresh();

  const Color colour = MapNoteCatalog::ColourOf(_draft.Colour);
  const Ptr<Sprite> icon = _layer->IconSpriteOf(_draft.Icon());
  _previewRing->SetTint(colour);
  _previewIcon->SetTint(colour);
  _previewIcon->SetEnabled(bool(icon));
  _previewIcon->Show(icon);

  ShowLine(_row1, _draft.Line1, Slot::Template1, Slot::Word1);
  ShowLine(_row2, _draft.Line2, Slot::Template2, Slot::Word2);
  _line2->SetActive(_draft.HasLine2);
  _row2.Text->Object().SetActive(_draft.HasLine2);
  _addLine2->Object().SetActive(!_draft.HasLine2);

  // In the Done slot both sections are hidden and _done takes their place.
  _templatesSection->SetActive(_draft.IsTemplateSlot());
  _wordsSection->SetActive(_draft.IsWordSlot());
  _done->SetActive(_draft.Edited == Slot::Done);
  ShowHint();
  // Has to follow the lines above: LeadFocus looks for a button in the section now shown, and asks
  // whether ShowHint has enabled _place.
  if (std::exchange(_slotShown, _draft.Edited) != _draft.Edited) LeadFocus();
  // Only a new note gets a mark. Once Place has set _note, a later refresh can't bring it back.
  if (!_note) _layer->ShowDraft(_position);
}

void Window_MapNote::ShowLine(LineRow& row, const MapNoteDraft::Line& line, Slot templateSlot, Slot wordSlot) const {
  const LocString choose = MapNoteCatalog::Ui("UI-Choose");
  const bool hasTemplate = !line.Template.empty(), hasWord = !line.Word.empty();
  row.Template->Set(line.Template, hasTemplate ? MapNoteCatalog::TemplateText(line.Template) : choose,
                    _draft.Edited == templateSlot);
  row.Word->Set(line.Word, hasWord ? MapNoteCatalog::WordText(line.Word) : choose, _draft.Edited == wordSlot);

  row.Text->Label().SetTint(line.IsComplete() ? _lineColor : _placeholderColor);
  const std::string keys = line.Template + "|" + line.Word;
  // The texts are bound again only when a key has changed; for a template T without a word the key
  // is "T|".
  if (std::exchange(row.Shown, keys) == keys) return;
  row.Text->Subscribe(hasTemplate ? MapNoteCatalog::LineText(line.Template, line.Word)
                                  : MapNoteCatalog::WordText(line.Word));
  // Must follow Subscribe, since it replaces the text for a line in which nothing is chosen.
  if (!hasTemplate && !hasWord) row.Text->SetText(MapNoteCatalog::Blank);
}

// A saved note can still be changed when the list is full, because that adds none.
bool Window_MapNote::IsFull() const { return !_note && MapNotesLayer::Notes().IsFull(); }

void Window_MapNote::ShowHint() {
  constexpr int MostNotes = 50;
  const std::string_view hint = IsFull()                     ? "UI-Hint-Full"
                                : !_draft.Line1.IsComplete() ? "UI-Hint-Incomplete"
                                : !_draft.IsValid()          ? "UI-Hint-SecondLine"
                                                             : "";
  _place->SetInteractable(hint.empty());
  _hint->Object().SetActive(!hint.empty());
  if (std::exchange(_hintShown, hint) != hint) _hint->Subscribe(MapNoteCatalog::Ui(hint).With("0", MostNotes));
}

// The chip that had the focus is hidden with its section, so the focus goes on to what is to be chosen next.
void Window_MapNote::LeadFocus() {
  Ref<UiButton> next = _place->Interactable() ? _place.Get() : &_row1.Template->Button();
  if (_draft.IsTemplateSlot()) next = _templatesContainer->FindBelow<UiButton>();
  // If the category offers no words, no button is found and the focus is left where it is.
  if (_draft.IsWordSlot()) next = _wordsContainer->FindBelow<UiButton>();
  if (next) WindowFocus::Offer(&next->Object());
}

void Window_MapNote::Place() {
  // Tests the conditions again, since the button shows only how things stood at the last refresh.
  if (!_layer || !_draft.IsValid() || IsFull()) return;
  // The note is created only now, so closing the editor earlier leaves nothing in the save.
  if (!_note) _note = &MapNotesLayer::Create(_position);
  // Must come before Show, which reads the texts, icon and colour from the note for its pin.
  _draft.WriteTo(*_note);
  _layer->HideDraft();
  _layer->Show(*_note);
  Close();
}

void Window_MapNote::Delete() {
  // A new note has nothing to delete until it is placed.
  if (!_layer || !_note) return;
  _layer->Delete(*_note);
  Close();
}
