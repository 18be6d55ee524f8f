// Keeps the names of a tree's nodes from overlapping: translated ones may be longer than the room between the nodes.
#pragma once
#include <set>
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class UIMasterySkillPresenter;
class UILocalizedLabel;
class UiRect;
class UiText;

class UIMasteryTreeNameSpread : public Component {
 public:
  static constexpr float Tolerance = 0.01f;
  static constexpr int Passes = 32;

  // How far each box has to move to the right (negative: to the left) so that none overlap.
  static std::vector<float> Spread(std::span<const Rect> boxes, float gap);

  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  struct NamedNode {
    std::vector<Ref<UILocalizedLabel>> Labels;
    std::vector<Vec2> Origins;  // where the labels stand before they are moved
  };
  void Layout();
  void MoveTo(const NamedNode& node, float offset);
  Rect BoxOf(const UiText& name) const;

  float _gapInSpaces = 2;
  std::vector<NamedNode> _names;
  std::set<const UiText*> _texts;
  std::vector<Rect> _boxes;
  std::vector<size_t> _boxNodes;
  Subscription _watch;
  bool _dirty = true;
};
