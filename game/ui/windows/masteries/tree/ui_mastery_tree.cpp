/*
 * Builds the tree once, when it is created, from the list of placed nodes. OnCreated first finds
 * the used range of columns and rows, which PlaceOf needs, then sizes its own rectangle and clones
 * a presenter for each node and a line for each prerequisite found in the list. Validate checks
 * the same list for shared places and absent prerequisites.
 */
#include "game/ui/windows/masteries/tree/ui_mastery_tree.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_skill_presenter.hpp"

REGISTER_TYPE(UIMasteryTree);

void UIMasteryTree::PlacedNode::Describe(Fields& f) {
  f("node", Node);
  f("at", At);
}

void UIMasteryTree::Describe(Fields& f) {
  f("nodes", _nodes);
  f("cell", _cell);
  f("margin", _margin);
  f("nodeRadius", _nodeRadius);
  f("node", _node, Fill::Required);
  f("line", _line, Fill::Required);
  f("lines", _lines, Fill::Required);
}

void UIMasteryTree::Validate(Checker& check) const {
  for (const PlacedNode& placed : _nodes) {
    if (!placed.Node) continue;
    const auto isThere = [&](const PlacedNode& other) { return other.At == placed.At; };
    // The count includes the node itself, so 1 means that it has the place to itself.
    check.Expect(std::ranges::count_if(_nodes, isThere) == 1,
                 fmt::format("has more than one node where {} stands", placed.Node->AssetName()));
    for (auto prerequisite : placed.Node->DependsOn())
      check.Expect(Find(*prerequisite), fmt::format("shows {} without {}, on which it depends",
                                                    placed.Node->AssetName(), prerequisite->AssetName()));
  }
}

const UIMasteryTree::PlacedNode* UIMasteryTree::Find(const MasterySkillData& node) const {
  const auto found = std::ranges::find(_nodes, &node, [](const PlacedNode& placed) { return placed.Node.Get(); });
  return found == _nodes.end() ? nullptr : &*found;
}

Vec2 UIMasteryTree::PlaceOf(const PlacedNode& node) const {
  // Rows count downwards while Y grows upwards, hence the negated Y. With the default cell and
  // margin, a node two columns and one row from the first lands at (910, -518).
  const Vec2 fromCorner = (node.At - _first) * _cell + _margin;
  return {fromCorner.X, -fromCorner.Y};
}

void UIMasteryTree::OnCreated() {
  // Starts from a real node, not from zero, so unused columns and rows before the first one take
  // no room.
  Vec2 last = _first = _nodes.empty() ? Vec2() : _nodes.front().At;
  for (const PlacedNode& placed : _nodes) {
    _first = {std::min(_first.X, placed.At.X), std::min(_first.Y, placed.At.Y)};
    last = {std::max(last.X, placed.At.X), std::max(last.Y, placed.At.Y)};
  }
  // Three columns and two rows make 2 * 360 + 2 * 190 = 1100 by 322 + 2 * 196 = 714.
  static_cast<UiRect&>(Tf()).SetSize((last - _first) * _cell + _margin * 2);

  for (const PlacedNode& placed : _nodes) {
    std::vector<Ref<UiGraphic>> lines;
    for (auto prerequisite : placed.Node->DependsOn()) {
      const PlacedNode* from = Find(*prerequisite);
      // A null keeps the place of an absent prerequisite, because the presenter matches lines to
      // prerequisites by index.
      lines.push_back(from ? LineBetween(PlaceOf(*from), PlaceOf(placed)) : nullptr);
    }
    // Set up inside the callback, since the presenter needs its mastery before its OnCreated runs.
    auto& presenter = Clone(*_node, Place::Under(Tf()), [&](UIMasterySkillPresenter& node) {
      node.Object().Name = placed.Node->AssetName();
      static_cast<UiRect&>(node.Tf()).SetAnchoredPosition(PlaceOf(placed));
      node.Initialize(*placed.Node, std::move(lines));
    });
    _presenters.push_back(&presenter);
  }
}

Ref<UiGraphic> UIMasteryTree::LineBetween(Vec2 from, Vec2 to) const {
  constexpr float Degrees = 57.29578f;
  const Vec2 way = to - from;
  UiGraphic& line = Clone(*_line, Place::Under(*_lines));
  UiRect& area = line.Area();
  area.SetAnchoredPosition((from + to) / 2);
  // Cut by one radius at each end: nodes 360 apart get a line of 160. Nodes closer than two radii
  // get length 0, not a negative one.
  area.SetSizeDelta({std::max(0.f, Length(way) - 2 * _nodeRadius), area.SizeDelta().Y});
  // The line is laid out along X and turned into the direction of `way`; straight down, (0, -322),
  // gives -90 degrees.
  area.SetLocalRotation(Quat::AngleAxis(std::atan2(way.Y, way.X) * Degrees, Vec3::Forward));
  return &line;
}
