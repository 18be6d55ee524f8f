// Points from the screen's edge to the nearest of a wave's last enemies, while none of them is on the screen.
#pragma once
#include <optional>

#include "engine/scene/scene_object.hpp"

class Camera;
class UILocalizedLabel;
class UiGroup;
class UiRect;

class UIArenaEnemyArrow : public Component {
 public:
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Sought {
    Vec3 Position;  // of the nearest enemy
    int Left = 0;
  };
  std::optional<Sought> Target() const;
  bool IsOnScreen(const Camera& camera, Vec3 position) const;
  void Place(Vec3 target);

  Ref<UiRect> _area;      // covers the screen
  Ref<UiRect> _root;      // anchored at the middle of the screen
  Ref<UiRect> _triangle;  // points to the right unless it is turned
  Ref<UiRect> _count;
  Ref<UiGroup> _group;
  Ref<UILocalizedLabel> _countLabel;

  int _showWhenLeft = 2;
  Vec2 _edgeMargin{230, 160};
  float _onScreenMargin = 0.03f;  // an enemy this near an edge doesn't count as seen; share of the screen
  float _labelGap = 14;
  float _nudge = 14, _nudgeSeconds = 1;  // the arrow bounces outwards
  float _fade = 0.3f;

  int _shownLeft = -1;
};
