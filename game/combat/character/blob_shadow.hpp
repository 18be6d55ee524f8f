// The dark spot under a character, while the settings ask for that in place of real shadows.
#pragma once
#include "engine/scene/scene_object.hpp"

class HealthBase;

class BlobShadow : public Entity {
 public:
  BlobShadow(HealthBase& bearer, bool goesAtDeath, const Entity* whole);

 private:
  static bool IsWanted();
  Task<> FollowSetting();
  void Remove();

  Ref<HealthBase> _bearer;
  Ref<SceneObject> _shadow;
};
