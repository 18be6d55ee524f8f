/*
 * Measures the name of each node and shifts overlapping ones apart sideways. The first frame
 * collects the labels with their original positions. After that, changed texts only set a dirty
 * flag, and the late frame runs a single Layout however many texts changed. Layout puts the labels
 * back, measures them as boxes in this component's space, lets Spread compute offsets and moves
 * the labels by them.
 */
#include "game/ui/windows/masteries/tree/ui_mastery_tree_name_spread.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_skill_presenter.hpp"

REGISTER_TYPE(UIMasteryTreeNameSpread);

// Negative when the text is wider than its rectangle: a text of 140 in a width of 100 starts at
// -20 if centred and at -40 if aligned right.
static float AlignedOffset(TextAlign align, float rectWidth, float textWidth) {
  const auto has = [&](TextAlign flag) { return (align & flag) != TextAlign::None; };
  if (has(TextAlign::Centre | TextAlign::Geometry)) return (rectWidth - textWidth) / 2;
  return has(TextAlign::Right) ? rectWidth - textWidth : 0;
}

void UIMasteryTreeNameSpread::Describe(Fields& f) { f("gapInSpaces", _gapInSpaces); }

// The tree has made its nodes by now.
void UIMasteryTreeNameSpread::OnFirstFrame() {
  for (auto presenter : FindAllBelow<UIMasterySkillPresenter>()) {
    NamedNode& node = _names.emplace_back(NamedNode{presenter->NameLabels(), {}});
    for (auto label : node.Labels) {
      node.Origins.push_back(label->RectTransform().AnchoredPosition());
      _texts.insert(&label->Label());
    }
  }
  _dirty = true;
}

void UIMasteryTreeNameSpread::OnEnabled() {
  _dirty = true;
  // The event reports texts from elsewhere too, so those outside this tree are filtered out.
  // Enabling sets the flag as well, because changes go unnoticed while there is no subscription.
  _watch = UiText::Changed.Subscribe(this, [this](UiText& text) { _dirty |= _texts.contains(&text); });
}

void UIMasteryTreeNameSpread::OnDisabled() { _watch.reset(); }

void UIMasteryTreeNameSpread::OnLateFrame() {
  if (std::exchange(_dirty, false)) Layout();
}

void UIMasteryTreeNameSpread::MoveTo(const NamedNode& node, float offset) {
  for (size_t i = 0; i < node.Labels.size(); ++i) {
    UiRect& label = node.Labels[i]->RectTransform();
    // Offsets are in this component's space, but anchored positions are in that of the label's
    // parent. If the scales are 1 and 0.8, an offset of 8 becomes 10.
    const float scale = Tf().Scale().X / label.Parent()->Scale().X;
    label.SetAnchoredPosition(node.Origins[i] + Vec2{offset * scale, 0});
  }
}

void UIMasteryTreeNameSpread::Layout() {
  _boxes.clear();
  _boxNodes.clear();
  for (size_t n = 0; n < _names.size(); ++n) {
    const NamedNode& node = _names[n];
    // Back to the origin before measuring; otherwise offsets from the previous layout would add
    // up.
    MoveTo(node, 0);
    if (node.Labels.empty()) continue;
    // One label stands for the node: the first active one, or simply the first if none is. MoveTo
    // later shifts all of the node's labels together.
    const auto shown = std::ranges::find_if(node.Labels, [](auto& label) { return label->Object().ActiveInTree(); });
    const UiText& name = (shown == node.Labels.end() ? node.Labels.front() : *shown)->Label();
    if (name.Text().empty()) continue;
    _boxes.push_back(BoxOf(name));
    // Nodes without labels or text get no box, so box indices differ from node indices and need
    // this mapping.
    _boxNodes.push_back(n);
  }
  const std::vector<float> offsets = Spread(_boxes, 0);  // the boxes already include the gap
  for (size_t i = 0; i < offsets.size(); ++i)
    if (std::abs(offsets[i]) > Tolerance) MoveTo(_names[_boxNodes[i]], offsets[i]);
}

Rect UIMasteryTreeNameSpread::BoxOf(const UiText& name) const {
  const Vec2 size = name.Preferred();
  // The width of a space is what it adds between two letters.
  const float space = name.Preferred("x x").X - name.Preferred("xx").X;
  const Rect room = name.Area().LocalRect();
  const float x = room.Min.X + AlignedOffset(name.Align(), room.Size().X, size.X) + size.X / 2;
  const Vec3 centre = Tf().ToLocal(name.Tf().ToWorld({x, room.Center().Y, 0}));
  const float scale = name.Tf().Scale().X / Tf().Scale().X;
  // Half of the gap goes on each side. With a gap of 2, each box gains one space per side, so
  // boxes that touch leave two spaces between the names.
  const Vec2 half = Vec2{size.X + space * _gapInSpaces, size.Y} * scale / 2;
  return {Vec2{centre.X, centre.Y} - half, Vec2{centre.X, centre.Y} + half};
}

// Separates overlapping pairs by moving each box half of the overlap: 0 to 10 and 6 to 16 get the
// offsets -2 and 2. This may push a box into a third one, hence the repeated passes. They end once
// a pass moves nothing, or after `Passes`, when some overlap may remain.
std::vector<float> UIMasteryTreeNameSpread::Spread(std::span<const Rect> boxes, float gap) {
  std::vector<float> offsets(boxes.size());
  bool moved = true;
  for (int pass = 0; pass < Passes && moved; ++pass) {
    moved = false;
    for (size_t i = 0; i < boxes.size(); ++i)
      for (size_t j = i + 1; j < boxes.size(); ++j) {
        if (boxes[i].Min.Y >= boxes[j].Max.Y || boxes[j].Min.Y >= boxes[i].Max.Y) continue;
        // The order comes from the original centres, not the shifted ones, so a pair can't swap
        // sides between passes. With equal centres, the lower index goes left.
        const bool inOrder = boxes[i].Center().X <= boxes[j].Center().X;
        const size_t left = inOrder ? i : j, right = inOrder ? j : i;
        const float overlap = boxes[left].Max.X + offsets[left] + gap - boxes[right].Min.X - offsets[right];
        if (overlap <= Tolerance) continue;
        offsets[left] -= overlap / 2;
        offsets[right] += overlap / 2;
        moved = true;
      }
  }
  return offsets;
}
