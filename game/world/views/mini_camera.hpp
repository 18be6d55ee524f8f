// Films the hero where he stands, for the equipment window, which switches it on. Its object is a child of his.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/math/quaternion.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/component.hpp"

class Camera;
class Light;
class Renderer;
struct Bounds;

// It uses its own light instead of the sun, and leaves out whatever is in front of him. While it is on, his allies are
// hidden from all cameras.
class MiniCamera : public Component {
 public:
  const Ptr<::Texture>& Texture() const { return _texture; }  // null while it is off
  Event<Ptr<::Texture>> TextureChanged;
  void Rotate(float degrees);  // around the hero; reset when the camera is activated again

  void OnCreated() override;
  void OnFirstFrame() override { Object().SetActive(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void SetTexture(Ptr<::Texture> texture);
  void UseOwnLight(const Camera& drawing, bool uses);
  void HideAllies();
  bool IsInTheWay(const Renderer& renderer, const Bounds& bounds) const;

  Ref<Camera> _camera;
  Ref<Light> _light;

  Vec3 _initialPosition;
  Quat _initialRotation;
  Ptr<::Texture> _texture;
  Subscription _drawingBegins, _drawingEnded;
  std::vector<Ref<Renderer>> _hiddenRenderers;  // of allies
};
