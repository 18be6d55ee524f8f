/*
 * Turns a saved note into a draft and back, and moves the edited slot on after each choice. A pick
 * fills its half of a line, then goes to the other half if that is empty, or else to Done. A word
 * that the catalog no longer has is read as empty, so it must be chosen again.
 */
#include "game/ui/windows/map/notes/map_note_draft.hpp"

#include "game/save/schema/map/map.hpp"

static std::string ExistingWord(const std::string& word) { return MapNoteCatalog::Exists(word) ? word : ""; }

// Category reads Line1, which works because Line1 is declared before it.
MapNoteDraft::MapNoteDraft(const MapNote& note)
    : Line1{note.Template1, ExistingWord(note.Word1)},
      HasLine2(note.HasSecondLine()),
      Category(MapNoteCatalog::CategoryOf(Line1.Word)),
      ChosenIcon(note.Icon.Value()),
      Colour(note.Colour.Value()) {
  if (HasLine2) Line2 = {note.Template2, ExistingWord(note.Word2)};
  Edited = Line1.Word.empty() ? Slot::Word1 : HasLine2 && Line2.Word.empty() ? Slot::Word2 : Slot::Done;
}

void MapNoteDraft::WriteTo(MapNote& note) const {
  note.Template1 = Line1.Template;
  note.Word1 = Line1.Word;
  note.Template2 = Line2.Template;
  note.Word2 = Line2.Word;
  note.Icon = Icon();
  note.Colour = Colour;
}

void MapNoteDraft::Select(Slot slot) {
  Edited = slot;
  if (IsWordSlot() && !EditedLine().Word.empty()) Category = MapNoteCatalog::CategoryOf(EditedLine().Word);
}

void MapNoteDraft::PickTemplate(std::string_view key) {
  Line& line = IsLine2Slot() ? Line2 : Line1;
  line.Template = key;
  Edited = !line.Word.empty() ? Slot::Done : IsLine2Slot() ? Slot::Word2 : Slot::Word1;
}

void MapNoteDraft::PickWord(std::string_view key) {
  Line& line = IsLine2Slot() ? Line2 : Line1;
  line.Word = key;
  Edited = !line.Template.empty() ? Slot::Done : IsLine2Slot() ? Slot::Template2 : Slot::Template1;
}

void MapNoteDraft::AddLine2() {
  HasLine2 = true;
  Edited = Slot::Template2;
}

void MapNoteDraft::RemoveLine2() {
  HasLine2 = false;
  // WriteTo copies Line2 whatever HasLine2 is, so it is emptied here for the note to lose its
  // second line.
  Line2 = {};
  Edited = Line1.IsComplete() ? Slot::Done : Slot::Template1;
}
