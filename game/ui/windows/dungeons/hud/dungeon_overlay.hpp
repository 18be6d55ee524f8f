// A canvas that goes with the hero, before his eyes: the gloom of the dungeon at the edges of the view.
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
