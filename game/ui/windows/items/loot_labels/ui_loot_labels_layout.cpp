// Where the labels of a frame lie, and the lines that lead to them.
#include <algorithm>
#include <cmath>

#include "engine/camera/camera.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/save/schema/settings/loot_settings.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_label.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_labels.hpp"

// Screen points are converted with the camera of the root canvas, which the world camera must not
// replace.
static const Camera* CanvasCameraOf(const Transform& what) { return UiCanvas::Of(what)->Root().ViewCamera(); }

// Clamps the value, and rounds it to whole units. Not std::clamp, since `highest` is below `lowest` if a label is too
// large for the range.
static float WholeWithin(float value, float lowest, float highest) {
  // With a range of 0 to 180, 200.3 gives 180 and 42.6 gives 43.
  return std::nearbyint(value < lowest ? lowest : std::min(value, highest));
}

// Labels are placed from the lowest up and only ever give way upwards, so a heap of things gets a column of names.
void UILootLabels::Layout() {
  // Fills `_ordered` and each label's Anchor, which the loop below reads.
  OrderByAnchors();
  const Rect safe = GetSafeArea();
  const float scale = LabelSettings().Scale;
  const bool hasLines = LabelSettings().Lines;

  _placed.clear();
  for (UILootLabel* label : _ordered) {
    // The size depends on the scale and the width available, so it is refreshed before it is read.
    label->RefreshSize(scale, safe.Width());
    const Vec2 size = label->Size();
    // Centres the label over its anchor: at X 500, a label 120 wide starts at 440. The clamp then
    // shifts it sideways if it would leave the safe area.
    const Vec2 corner{WholeWithin(label->Anchor.X - size.X / 2, safe.Min.X, safe.Max.X - size.X),
                      WholeWithin(label->Anchor.Y + _heightAboveItem * scale, safe.Min.Y, safe.Max.Y - size.Y)};
    const Rect place = PushAboveOverlaps({corner, corner + size}, _gap * scale);
    const bool fits = place.Max.Y <= safe.Max.Y;
    // A label pushed past the top is hidden and not recorded, so it blocks no other label and uses
    // up no line.
    label->SetVisible(fits);
    if (!fits) continue;
    label->Place(place.Min);
    // The count of labels placed so far is the line's index, so lines are used without gaps and
    // HideLines can switch off the rest.
    if (hasLines) PlaceLine(_placed.size(), *label, place);
    _placed.push_back(place);
  }
  HideLines(hasLines ? _placed.size() : 0);
}

// Labels without text or without a point on the canvas are hidden here, because Layout visits just
// those in `_ordered`.
void UILootLabels::OrderByAnchors() {
  const Camera* worldCamera = Camera::Main().Get();
  const Camera* canvasCamera = CanvasCameraOf(*_root);
  _ordered.clear();
  for (auto& [thing, assigned] : _labels) {
    if (!assigned.Label) continue;
    UILootLabel& label = *assigned.Label;
    const auto onScreen = label.HasText() ? label.TryGetScreenPoint(worldCamera) : std::nullopt;
    if (const auto anchor = onScreen ? _root->ScreenToLocal(*onScreen, canvasCamera) : std::nullopt) {
      label.Anchor = *anchor;
      _ordered.push_back(&label);
    } else {
      label.SetVisible(false);
    }
  }
  std::ranges::sort(_ordered, {}, [](const UILootLabel* label) { return label->Anchor.Y; });
}

// The part of the root's own rectangle that lies inside the screen's safe area, in local units. A
// corner that can't be converted falls back to the root's own.
Rect UILootLabels::GetSafeArea() const {
  const Camera* camera = CanvasCameraOf(*_root);
  const Rect own = _root->LocalRect();
  const Vec2 min = _root->ScreenToLocal(Screen::SafeArea().Min, camera).value_or(own.Min);
  const Vec2 max = _root->ScreenToLocal(Screen::SafeArea().Max, camera).value_or(own.Max);
  return {{std::max(own.Min.X, min.X), std::max(own.Min.Y, min.Y)},
          {std::min(own.Max.X, max.X), std::min(own.Max.Y, max.Y)}};
}

// Each push may run into another label, so the search starts again over all placed ones. With a
// top at 130 and a gap of 4.5, the next bottom is 135: rounding up keeps whole units without
// shrinking the gap.
Rect UILootLabels::PushAboveOverlaps(Rect wanted, float gap) const {
  const float height = wanted.Height();
  const auto isInTheWay = [&](const Rect& placed) {
    return Rect{placed.Min - Vec2{gap, gap}, placed.Max + Vec2{gap, gap}}.Touches(wanted);
  };
  while (true) {
    const auto other = std::ranges::find_if(_placed, isInTheWay);
    if (other == _placed.end()) return wanted;
    const float above = std::ceil(other->Max.Y + gap);
    wanted.Min.Y = above;
    wanted.Max.Y = above + height;
  }
}

void UILootLabels::PlaceLine(size_t index, const UILootLabel& label, const Rect& placed) {
  UiImage& line = index < _lines.size() ? *_lines[index] : CreateLine();
  const Vec2 from = label.Anchor;
  // The line ends at the point of the label's lower edge that is nearest to the anchor.
  const Vec2 way = Vec2{std::clamp(from.X, placed.Min.X, placed.Max.X), placed.Min.Y} - from;
  // An unturned line points straight up, hence the 90 degrees taken off: a label directly above
  // gives 90 - 90 = 0.
  line.Area().SetLocalPose({from.X, from.Y, 0}, Quat::Euler(0, 0, ToDegrees(std::atan2(way.Y, way.X)) - 90));
  line.Area().SetSize({_lineWidth * LabelSettings().Scale, std::hypot(way.X, way.Y)});
  line.SetTint(label.Color().WithAlpha(_lineOpacity));
  line.Object().SetActive(true);
}

UiImage& UILootLabels::CreateLine() {
  UiImage& line = Object().InScene()->Create<UiRect>("line", _root.Get()).Add<UiImage>();
  line.SetCatchesHits(false);
  line.Area().SetSiblingIndex(0);  // behind the labels
  // With the pivot at the middle of the lower end, the line turns about the anchor and its height
  // grows towards the label.
  line.Area().SetPivot({0.5f, 0});
  _lines.push_back(&line);
  return line;
}

// Hidden lines stay in `_lines`, where PlaceLine takes them up again by index.
void UILootLabels::HideLines(size_t from) {
  for (size_t i = from; i < _lines.size(); ++i)
    if (_lines[i]) _lines[i]->Object().SetActive(false);
}
