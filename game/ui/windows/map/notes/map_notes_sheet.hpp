// The base class of the note editor and the list of notes: a sheet at the right edge of the map, which closes when the
// map does.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class MapNotesLayer;
class MapNotesOptions;
class UILocalizedLabel;
class UiRect;

class MapNotesSheet : public KorvaneWindow {
 public:
  float SheetLeft() const;  // in pixels, when it has come to rest

  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  Ref<MapNotesLayer> _layer;
  Ref<MapNotesOptions> _options;
  Ref<UILocalizedLabel> _title;

 private:
  Ref<UiRect> _sheet;
};
