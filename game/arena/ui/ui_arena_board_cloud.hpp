// The small cloud icon that shows whether the leaderboard has a score.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/arena/arena_record.hpp"

class UiImage;

class UIArenaBoardCloud : public Component {
 public:
  void Show(ArenaRecord::Cloud state);

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiImage> _cloud;
  Ref<SceneObject> _spinner, _check;
  float _pendingAlpha = 0.2f, _spinSeconds = 0.7f;
};
