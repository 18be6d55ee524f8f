// The camera of the character creator: it glides between a wide and a close view, and circles the model.
#pragma once
#include <optional>

#include "engine/scene/transform.hpp"

class UiSlider;

struct SimpleCameraLocationSet {  // the parents of both transforms are rotated to circle the model
  Ref<Transform> WideCamPos, CloseCamPos;
  void Describe(Fields& f);
};

class CreatorCamera {
 public:
  Ref<Transform> MyCamera;
  std::vector<SimpleCameraLocationSet> CameraLocationSets;  // one for each creature

  void ChangeTargetCamRot(float share) { _rotationGoal = share * -180; }  // `share` is from -1 to 1
  void ChangeCameraZoom(float closeness) { _activeCameraPos = closeness; }

  void UpdateCameraPosition(int creature);
  bool UpdateMouseDrag();  // whether a drag has just begun
  void Describe(Fields& f);

 private:
  float _cameraSpeed = 10, _cameraRotSpeed = 5, _rotationSpeed = 5, _zoomSpeed = 10;
  float _mouseDragSpeedMultiplier = 1;  // degrees for a drag over the whole width of the screen
  Ref<UiSlider> _rotationSlider;

  float _activeCameraPos = 0;  // 0 is wide, 1 is close
  float _rotationGoal = 0, _currentRotation = 0, _mouseRotGoalStart = 0;
  std::optional<float> _mouseStartPos;  // set during a drag, as a share of the screen's width
};
