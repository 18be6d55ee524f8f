/*
 * Sizes the console by a dragged corner or by a command that takes percentages of the screen. Both
 * ways end in InternalConsoleSize, which works in local units, applies the limits and stores the
 * share of the screen that was really reached. RefreshConsoleSize turns the stored share back into
 * a size, which is needed at the start and after a change of scale.
 */
#include "game/devtools/console/size/rect_resizer.hpp"

#include "engine/camera/screen.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIRectResizer);

DEBUG_COMMAND(&UIRectResizer::RefreshConsoleSize,
              {.Prefix = "console", .Name = "refresh-size", .DisplayOptions = CommandDisplayOptions::Console});
DEBUG_COMMAND(&UIRectResizer::ConsoleSize,
              {.Prefix = "console",
               .Name = "size",
               .Description = "Set console rect size relative to viewport. Values is Vector2Int in range [0, 100]",
               .Options = {{.Name = "value",
                            .Description = "in range [10,100]",
                            .AlternativeNames = {"v"},
                            .AvailableValues = {"[50, 50]", "[70, 70]", "[100, 100]"}}}});

void UIRectResizer::RefreshConsoleSize() {
  auto& prefs = Facade::Host->Prefs;
  ConsoleSize({int(std::lrint(prefs.GetFloat(PrefsSaveUIScale_SizeXVPort, DefaultSize.X) * 100)),
               int(std::lrint(prefs.GetFloat(PrefsSaveUIScale_SizeYVPort, DefaultSize.Y) * 100))});
}

void UIRectResizer::ConsoleSize(Vec2Int percent) {
  UiCanvas::FlushAll();
  const Vec2 share{float(std::clamp(percent.X, 10, 100)) / 100, float(std::clamp(percent.Y, 10, 100)) / 100};
  // The pivot lies in the lower left corner of the screen, so the local position of a point is
  // also the size that reaches it. If the conversion fails, the size stays.
  if (auto corner = _rect->ScreenToLocal(share * Screen::Size())) InternalConsoleSize(*corner);
}

void UIRectResizer::InternalConsoleSize(Vec2 size) {
  const Vec2 limit = _rect->ScreenToLocal(Screen::Size()).value_or(size);
  // std::clamp would require least <= most, but the screen can be smaller than LeastSize, for
  // example 540 units high against 600.
  auto fitting = [](float length, float least, float most) { return length < least ? least : std::min(length, most); };
  _rect->SetSizeDelta({fitting(size.X, LeastSize.X, limit.X), fitting(size.Y, LeastSize.Y, limit.Y)});
  const Vec3 corner = _rect->WorldCorners()[2];
  Facade::Host->Prefs.Set(PrefsSaveUIScale_SizeXVPort, corner.X / Screen::Size().X);
  Facade::Host->Prefs.Set(PrefsSaveUIScale_SizeYVPort, corner.Y / Screen::Size().Y);
}

void UIRectResizer::OnPointerDown(PointerEvent& event) {
  // Keeps the corner from jumping to the pointer. If the corner is at 1000 and is gripped at 990,
  // the grip is 10, and dragging to 1090 gives 1100.
  if (auto at = _rect->ScreenToLocal(event.Position)) _grip = _rect->SizeDelta() - *at;
}

void UIRectResizer::OnDrag(PointerEvent& event) {
  if (auto at = _rect->ScreenToLocal(event.Position)) InternalConsoleSize(*at + _grip);
}
