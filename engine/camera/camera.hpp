// Draws the scene as seen from its object, onto the screen or a texture. Its calculations also work without a window.
#pragma once
#include <optional>
#include <vector>

#include "engine/camera/screen.hpp"
#include "engine/core/event.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/pose.hpp"
#include "engine/render/camera_view.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/scene_object.hpp"

struct Ray {
  Vec3 Origin, Direction;
  Vec3 At(float distance) const { return Origin + Direction * distance; }
};

class Renderer;

class Camera : public Component {
 public:
  LayerMask CullingMask = Layers::All;
  float FieldOfView = 60;  // from lower to upper edge, in degrees
  float NearPlane = 0.3f, FarPlane = 1000;
  bool Orthographic = false;
  float OrthographicSize = 5;  // half of the height that is seen, in metres
  CameraClear Clear = CameraClear::Sky;
  Color Background = Color::Black;
  float Depth = 0;      // cameras with a lower depth are drawn first
  Ptr<Texture> Target;  // null: the screen
  bool IsMain = false;  // the player sees through this camera
  Callback<bool(const Renderer&, const Bounds&)>
      LeavesOut;  // returns true for a renderer that this camera must not draw; called with its world bounds

  static Ref<Camera> Main();                 // the first enabled camera with IsMain
  static const std::vector<Camera*>& All();  // the enabled cameras in drawing order

  Vec2 PixelSize() const;
  float Aspect() const;
  Mat4 ViewMatrix() const;        // from the world to the camera's space, where z goes forward
  Mat4 ProjectionMatrix() const;  // to OpenGL's clip space

  // x and y as a share of the view or in pixels, from its lower left corner; z is the distance along the view, below 0
  // for what is behind.
  Vec3 ToViewport(Vec3 world) const;
  Vec3 ToScreen(Vec3 world) const;
  Ray ScreenRay(Vec2 pixel) const;

  // Uses this matrix instead of the camera's own position and rotation, until it is reset: for effects that shake only
  // the picture.
  void SetViewMatrix(const Mat4& toCamera) { _view = toCamera; }
  void ResetViewMatrix() { _view.reset(); }

  void Render();  // draws once, now, even while the camera is disabled

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Vec2 HalfView() const;
  std::optional<Mat4> _view;
};
