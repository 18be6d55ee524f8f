// Films the hero where he stands, for a picture in a window. It hangs below him, and windows switch its object on.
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

// It sees him in a light of its own in place of the sun, and without his allies and whatever stands before him.
class MiniCamera : public Component {
 public:
  const Ptr<::Texture>& Texture() const { return _texture; }  // none while it is off
  Event<Ptr<::Texture>> TextureChanged;
  void Rotate(float degrees);  // about the hero, until it is switched on again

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
