// Shows the hero in the part of the screen that the quick menu leaves free.
#pragma once
#include "engine/scene/component.hpp"

class MoveAnimation;
class VirtualCamera;
class Window_QuickMenu;

// It does nothing in dungeons, or without a hero.
class QuickMenuCamera : public Component {
 public:
  void Frame();
  float PanelRightEdge() const;  // where it will be once the panel has slid in: 0 to 1 across the window

  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Window_QuickMenu> _window;
  Ref<VirtualCamera> _camera;
  Ref<MoveAnimation> _panel;
  Vec3 _rotation{25, 315, 0};
};
