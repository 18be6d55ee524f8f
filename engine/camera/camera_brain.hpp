// Moves the camera on its object to where virtual cameras want it, after animations and late callbacks. The change from
// one virtual camera to the next is smooth, even while the game is paused.
#pragma once
#include <vector>

#include "engine/camera/virtual_camera.hpp"
#include "engine/core/event.hpp"

class Camera;

struct CameraBlend {
  Ref<VirtualCamera> From, To;
  float Time = 0, Duration = 0;  // in seconds

  bool IsOver() const { return Time >= Duration; }
  float Weight() const;  // of To, from 0 to 1
};

class CameraBrain : public Component {
 public:
  uint32_t Channels = 1;
  float BlendSeconds = 1;

  Ref<VirtualCamera> Active() const { return _blend.To; }
  const CameraBlend* Blend() const { return _blend.IsOver() ? nullptr : &_blend; }
  const CameraState& State() const { return _state; }
  Ref<Camera> Output() const;

  static const std::vector<CameraBrain*>& All();  // the enabled ones
  static inline Event<CameraBrain&> Updated;      // raised after each move of the camera; handlers may still change it

  void Update(float seconds);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  friend class VirtualCamera;
  static std::vector<VirtualCamera*>& Cameras();  // enabled ones
  VirtualCamera* Choose() const;
  void Switch(VirtualCamera& to);

  CameraBlend _blend;
  CameraState _from, _state;
  bool _isFollowingFrom = false;  // false: the blend starts from a view that stands still
};
