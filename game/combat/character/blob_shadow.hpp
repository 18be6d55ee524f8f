// The dark spot under a character, shown while the setting ShadowsQualityV3 is ShadowsBlob.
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
