// Shows one model, which turns in front of a camera of its own, far from the world.
#pragma once
#include "engine/scene/component.hpp"

class Camera;
class Texture;

// Only the meshes of a model are copied, without its behaviour: it doesn't fall, and can't be picked up.
class ModelPreview : public Component {
 public:
  void Show(const SceneObject& model);  // replaces the last model; the new one is centred and as large as fits
  bool HasModel() const { return bool(_shown); }
  float HalfHeight() const;       // half the height of the model as it is shown, scaled to fit; in metres
  void SetVisible(bool visible);  // hide it when it isn't needed, since the camera costs time
  bool IsVisible() const;
  const Ptr<Texture>& Picture() const { return _picture; }

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Camera> _camera;
  Ref<Transform> _previewHolder;
  float _degreesPerSecond = 30;

  Ptr<Texture> _picture;
  Ref<SceneObject> _shown;
};
