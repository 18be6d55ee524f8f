#include "game/world/views/mini_camera.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/rendering.hpp"
#include "game/app/facade.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/world/views/main_light.hpp"

REGISTER_TYPE(MiniCamera);

static constexpr int PictureWidth = 1000, PictureHeight = 800;

void MiniCamera::Describe(Fields& f) { f("camera", _camera, Fill::Self), f("light", _light, Fill::Child); }

void MiniCamera::OnCreated() {
  Facade::MiniCamera = this;
  _initialPosition = Tf().LocalPosition(), _initialRotation = Tf().LocalRotation();
}

void MiniCamera::OnEnabled() {
  Tf().SetLocalPose(_initialPosition, _initialRotation);
  _light->SetEnabled(false);
  _drawingBegins = Render::CameraBegins.Subscribe(this, [this](Camera& drawing) { UseOwnLight(drawing, true); });
  _drawingEnded = Render::CameraEnded.Subscribe(this, [this](Camera& drawing) { UseOwnLight(drawing, false); });
  SetTexture(::Texture::CreateTarget(PictureWidth, PictureHeight));
  HideAllies();
}

void MiniCamera::OnDisabled() {
  _drawingBegins.reset(), _drawingEnded.reset();
  ShowAllies();
  SetTexture(nullptr);
}

void MiniCamera::Rotate(float degrees) {
  const Vec3 pivot = Tf().Parent()->Position();
  const Quat turn = Quat::Euler(0, degrees, 0);
  Tf().SetPose(pivot + turn * (Tf().Position() - pivot), Normalized(turn * Tf().Rotation()));
}

void MiniCamera::SetTexture(Ptr<::Texture> texture) {
  _texture = std::move(texture);
  if (_camera) _camera->Target = _texture;
  TextureChanged.RaiseGuarded(_texture);
}

void MiniCamera::UseOwnLight(const Camera& drawing, bool uses) {
  if (&drawing != _camera.Get()) return;
  _light->SetEnabled(uses);
  if (Facade::MainLight) Facade::MainLight->Light().SetEnabled(!uses);
}

void MiniCamera::HideAllies() {
  for (auto character : AI::Instances()) {
    if (!character || character->Faction() != Faction::Humans || character->Tf().IsUnder(*Tf().Parent())) continue;
    for (auto renderer : character->FindAllBelow<Renderer>())
      if (renderer->Enabled()) renderer->SetEnabled(false), _hiddenRenderers.push_back(renderer);
  }
}

void MiniCamera::ShowAllies() {
  for (auto renderer : std::exchange(_hiddenRenderers, {}))
    if (renderer) renderer->SetEnabled(true);
}
