// Draws a mastery tree from a short list: which node stands in which column and row. The lines between them follow
// from what the nodes depend on.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class MasterySkillData;
class UIMasterySkillPresenter;
class UiGraphic;
class UiRect;

class UIMasteryTree : public Component {
 public:
  const std::vector<Ref<UIMasterySkillPresenter>>& Presenters() const { return _presenters; }

  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct PlacedNode {
    Ptr<MasterySkillData> Node;
    Vec2 At;  // column and row; the first row is the uppermost
    void Describe(Fields& f);
  };
  const PlacedNode* Find(const MasterySkillData& node) const;
  Vec2 PlaceOf(const PlacedNode& node) const;
  Ref<UiGraphic> LineBetween(Vec2 from, Vec2 to) const;

  std::vector<PlacedNode> _nodes;
  Vec2 _cell{360, 322}, _margin{190, 196};  // the margin is from the outermost nodes to the edges
  float _nodeRadius = 100;                  // where lines end
  Ref<UIMasterySkillPresenter> _node;       // cloned for each node, like _line for each line
  Ref<UiGraphic> _line;
  Ref<UiRect> _lines;  // behind the nodes

  Vec2 _first;  // the first column and row in use
  std::vector<Ref<UIMasterySkillPresenter>> _presenters;
};
