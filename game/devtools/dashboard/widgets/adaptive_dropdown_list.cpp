/*
 * Waits for the late part of a frame after the list is enabled, then sizes it once to its widest
 * label and full content, and shifts it back onto the screen.
 */
#include "game/devtools/dashboard/widgets/adaptive_dropdown_list.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"

REGISTER_TYPE(AdaptiveDropdownList);

void AdaptiveDropdownList::OnCreated() { _designedPosition = Area().AnchoredPosition(); }

void AdaptiveDropdownList::OnLateFrame() {
  if (std::exchange(_lateUpdate, false)) Fit();
}

void AdaptiveDropdownList::Fit() {
  UiCanvas::RebuildNow(Area());
  float width = 0;
  // The list's width minus the label's is the margin around the text: a list of 300 with a label
  // of 260 and a text of 400 becomes 440 wide.
  for (auto& label : FindAllBelow<UiText>())
    width = std::max(width, label->Preferred().X + Area().Length(Axis::X) - label->Area().Length(Axis::X));
  const UiRect& screen = UiCanvas::Of(Tf())->Root().Area();
  const float edges = Area().Length(Axis::Y) - static_cast<UiRect&>(*_content->Parent()).Length(Axis::Y);
  const Vec2 size{width, _content->Length(Axis::Y) + edges};
  Area().SetSize({std::min(size.X, screen.Size().X), std::min(size.Y, screen.Size().Y)});
  // Starts from the designed place each time, or the shift of an earlier opening would be added to
  // the new one.
  Area().SetAnchoredPosition(_designedPosition);

  const Rect room = screen.LocalRect(), place = Area().In(screen);
  // Returns the shift that brings low..high into least..most: -20..180 in 0..500 gives 20, and
  // 450..550 gives -50.
  auto back = [](float low, float high, float least, float most) {
    return std::max(least - low, 0.f) + std::min(most - high, 0.f);
  };
  Area().SetAnchoredPosition(_designedPosition + Vec2{back(place.Min.X, place.Max.X, room.Min.X, room.Max.X),
                                                      back(place.Min.Y, place.Max.Y, room.Min.Y, room.Max.Y)});
}
