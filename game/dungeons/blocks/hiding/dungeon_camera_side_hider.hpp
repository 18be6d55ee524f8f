// In dungeons the camera looks from the south-east. While the hero is inside this trigger, the sides of it that would
// stand between him and the camera are hidden.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class RenderersDisabler;

class DungeonCameraSideHider : public Component {
 public:
  static constexpr Vec3 CameraSide{0.70710677f, 0, -0.70710677f};  // from the hero to the camera, horizontally
  static bool FacesCamera(Vec3 outward) { return Dot(outward, CameraSide) > 0.1f; }

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<RenderersDisabler>> _sides;          // their forward direction points outwards
  std::vector<Ref<RenderersDisabler>> _reversedSides;  // their forward direction points inwards
};
