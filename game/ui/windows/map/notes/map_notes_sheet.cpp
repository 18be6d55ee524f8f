/*
 * Finds where the sheet's left edge will come to rest, and closes the window in the first frame in
 * which it has no map layer.
 */
#include "game/ui/windows/map/notes/map_notes_sheet.hpp"

#include "engine/ui/ui_canvas.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"

void MapNotesSheet::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("options", _options, Fill::Self);
  f("title", _title, Fill::Required);
  f("sheet", _sheet, Fill::Required);
}

float MapNotesSheet::SheetLeft() const {
  UiCanvas::FlushAll();  // it may not have been laid out yet
  return UITweenExtensions::ScreenLeftAtRest(*_sheet, Canvas());
}

void MapNotesSheet::OnFrame() {
  if (!_layer) Close();
}
