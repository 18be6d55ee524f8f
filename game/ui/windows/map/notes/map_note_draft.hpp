// A note while it is being written: what is chosen so far, and which slot the next choice fills.
#pragma once
#include "game/ui/windows/map/notes/map_note_catalog.hpp"

struct MapNoteDraft {
  enum class Slot { Template1, Word1, Template2, Word2, Done };
  struct Line {
    std::string Template, Word;
    bool IsComplete() const { return !Template.empty() && !Word.empty(); }
  };

  MapNoteDraft() = default;
  explicit MapNoteDraft(const MapNote& note);  // Edited is the slot of the first word that no longer exists, or Done
  void WriteTo(MapNote& note) const;

  Line Line1, Line2;
  bool HasLine2 = false;
  Slot Edited = Slot::Template1;
  MapNoteWordCategory Category = MapNoteCatalog::Categories[0];  // whose words are offered
  std::optional<std::string> ChosenIcon;
  std::string Colour{MapNoteCatalog::Colours[0].Id};

  bool IsLine2Slot() const { return Edited == Slot::Template2 || Edited == Slot::Word2; }
  bool IsTemplateSlot() const { return Edited == Slot::Template1 || Edited == Slot::Template2; }
  bool IsWordSlot() const { return Edited == Slot::Word1 || Edited == Slot::Word2; }
  const Line& EditedLine() const { return IsLine2Slot() ? Line2 : Line1; }
  std::string Icon() const { return ChosenIcon.value_or(std::string(MapNoteCatalog::IconOf(Line1.Template))); }
  bool IsValid() const { return Line1.IsComplete() && (!HasLine2 || Line2.IsComplete()); }

  void Select(Slot slot);
  void PickTemplate(std::string_view key);
  void PickWord(std::string_view key);
  void AddLine2();
  void RemoveLine2();
};
