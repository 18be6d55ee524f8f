// A stage far from the world, on which one model turns before a camera of its own.
#pragma once
#include "engine/scene/component.hpp"

class Camera;
class Texture;

// Only the meshes of a model are copied: what it would do in the world, fall or wait to be picked up, it doesn't do
// here.
class ModelPreview : public Component {
 public:
  void Show(const SceneObject& model);  // in the middle of the picture and as large as fits, in place of the last one
  bool HasModel() const { return bool(_shown); }
  float HalfHeight() const;       // of the model as it is shown, in metres
  void SetVisible(bool visible);  // the camera costs time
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
