// Looks at the scene: where to, how wide, and onto what. Everything here works without a window.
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
  float Depth = 0;      // lower ones are drawn first
  Ptr<Texture> Target;  // none: the screen
  bool IsMain = false;  // the one through which the player sees
  Callback<bool(const Renderer&, const Bounds&)>
      LeavesOut;  // asked about all that it would draw, with its world bounds

  static Ref<Camera> Main();                 // the first enabled one that is marked so
  static const std::vector<Camera*>& All();  // enabled ones, in their order of drawing

  Vec2 PixelSize() const;
  float Aspect() const;
  Mat4 ViewMatrix() const;        // from the world to the camera's space, where z goes forward
  Mat4 ProjectionMatrix() const;  // to OpenGL's clip space

  // x and y as a share of the view or in pixels, from its lower left corner; z is the distance along the view, below 0
  // for what is behind.
  Vec3 ToViewport(Vec3 world) const;
  Vec3 ToScreen(Vec3 world) const;
  Ray ScreenRay(Vec2 pixel) const;

  // Sees with this matrix instead of from its own place, until it is reset: for what shakes the picture alone.
  void SetViewMatrix(const Mat4& toCamera) { _view = toCamera; }
  void ResetViewMatrix() { _view.reset(); }

  void Render();  // once, now, also while it is switched off

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Vec2 HalfView() const;
  std::optional<Mat4> _view;
};
