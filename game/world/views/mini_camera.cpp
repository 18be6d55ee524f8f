#include "game/world/views/mini_camera.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/rendering.hpp"
#include "game/effects/main_light.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MiniCamera);

static constexpr int PictureWidth = 1000, PictureHeight = 800;
static constexpr float LargestThing = 16, AnkleHeight = 0.15f, ArmsLength = 1.2f;  // in metres

static void Hide(SceneObject& object, std::vector<Ref<Renderer>>& hidden) {
  object.Walk([&](SceneObject& part) {
    for (Component* component : part.Components())
      if (auto* renderer = As<Renderer>(component); renderer && renderer->Running()) {
        renderer->SetEnabled(false);
        hidden.push_back(renderer);
      }
  });
}

static void ShowAgain(std::vector<Ref<Renderer>>& hidden) {
  for (auto renderer : hidden)
    if (renderer) renderer->SetEnabled(true);
  hidden.clear();
}

void MiniCamera::Describe(Fields& f) {
  f("camera", _camera, Fill::Self);
  f("light", _light, Fill::Child);
}

void MiniCamera::OnCreated() {
  Facade::MiniCamera = this;
  _camera->CullingMask = _camera->CullingMask & ~Layers::Mask({"gameplay-ui"});  // hides health bars and rings
  _camera->LeavesOut = {this, &MiniCamera::IsInTheWay};
  _initialPosition = Tf().LocalPosition();
  _initialRotation = Tf().LocalRotation();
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
  _drawingBegins.reset();
  _drawingEnded.reset();
  ShowAgain(_hiddenRenderers);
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
    Hide(character->Object(), _hiddenRenderers);
  }
}

// Leaves out scenery, enemies, corpses and loot on the camera's side of the hero. The land stays, and so does what he
// stands on.
bool MiniCamera::IsInTheWay(const Renderer& renderer, const Bounds& bounds) const {
  const Transform& hero = *Tf().Parent();
  if (renderer.Tf().IsUnder(hero)) return false;
  const Vec3 feet = hero.Position(), extents = bounds.Extents();
  if (std::max(extents.X, extents.Z) > LargestThing / 2 || bounds.Max.Y < feet.Y + AnkleHeight) return false;
  const Vec3 towardsCamera = Normalized(Flat(Tf().Position() - feet));
  const float before = Dot(bounds.Center() - feet, towardsCamera);
  const float reach = extents.X * std::abs(towardsCamera.X) + extents.Z * std::abs(towardsCamera.Z);
  return before > 0 || before + reach > ArmsLength;
}
