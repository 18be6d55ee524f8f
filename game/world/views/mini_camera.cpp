#include "game/world/views/mini_camera.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/collider.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/rendering.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/services/facade.hpp"
#include "game/world/views/main_light.hpp"

REGISTER_TYPE(MiniCamera);

static constexpr int PictureWidth = 1000, PictureHeight = 800;
static constexpr float ChestHeight = 1.2f, SightRadius = 0.6f;  // of the way to the hero that is kept clear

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
  HideObstacles();
}

void MiniCamera::OnDisabled() {
  _drawingBegins.reset();
  _drawingEnded.reset();
  ShowAgain(_hiddenRenderers);
  ShowAgain(_hiddenObstacles);
  SetTexture(nullptr);
}

void MiniCamera::Rotate(float degrees) {
  const Vec3 pivot = Tf().Parent()->Position();
  const Quat turn = Quat::Euler(0, degrees, 0);
  Tf().SetPose(pivot + turn * (Tf().Position() - pivot), Normalized(turn * Tf().Rotation()));
  if (Running()) HideObstacles();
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

// What is nearer to the camera than its near plane isn't drawn anyway, and what he stands on has to stay.
void MiniCamera::HideObstacles() {
  ShowAgain(_hiddenObstacles);
  const LayerMask scenery = Layers::Mask({"Default", "destructible", "interactable"});
  const Vec3 chest = Tf().Parent()->Position() + Vec3::Up * ChestHeight, way = Tf().Position() - chest;
  const float length = Length(way) - _camera->NearPlane;
  const Pose middle{chest + Normalized(way) * (length / 2), Quat::Look(way)};
  Physics::Overlap(Shape::Box({SightRadius, SightRadius, length / 2}), middle, _inTheWay, scenery, Triggers::Ignore);
  const auto ground = Physics::Ray(chest, -Vec3::Up, Infinity, scenery, Triggers::Ignore);
  for (auto collider : _inTheWay)
    if (!(ground && ground->Collider == collider) && !collider->Tf().IsUnder(*Tf().Parent()))
      Hide(collider->Object(), _hiddenObstacles);
}
