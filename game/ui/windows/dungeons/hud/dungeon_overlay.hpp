// A canvas in front of the camera that darkens the edges of the view in a dungeon.
#pragma once
#include "engine/scene/component.hpp"

class UiCanvas;

class DungeonOverlay : public Component {
 public:
  void OnFirstFrame() override { FollowHero().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> FollowHero();
  Ref<UiCanvas> _canvas;
};
