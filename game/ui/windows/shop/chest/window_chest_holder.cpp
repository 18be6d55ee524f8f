#include "game/ui/windows/shop/chest/window_chest_holder.hpp"

#include <array>

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/drops/drop_coins.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/rendering/look_copy.hpp"
#include "game/ui/windows/shop/chest/ui_chest.hpp"

REGISTER_TYPE(Window_ChestHolder);

static int StageLayer() { return Layers::Index("PackPreview"); }

void Window_ChestHolder::Describe(Fields& f) {
  f("camera", _camera, Fill::Child);
  f("chestPosition", _chestPosition, Fill::Required);
}

Vec3 Window_ChestHolder::Mouth() const { return _chestPosition->Position() + Vec3::Up; }

Ptr<Texture> Window_ChestHolder::ShowIn(Vec2 pictureSize) {
  _camera->Target = Texture::CreateTarget(int(pictureSize.X), int(pictureSize.Y));
  return _camera->Target;
}

Task<Ref<UIChest>> Window_ChestHolder::Initialize(std::string chest) {
  TransformExtensions::DestroyAllChild(*_chestPosition);
  const auto load = Assets::Load<Template>(chest);
  const auto model = co_await load.Wait();
  if (!Alive()) co_return nullptr;
  const auto place = Place::At(_chestPosition->Position(), _chestPosition->Rotation(), _chestPosition.Get());
  auto& standing = Clone(model->Root(), place, [](SceneObject& copy) {
    copy.Tf().SetLocalScale(Vec3::One);
    copy.SetLayer(StageLayer(), true);
  });
  load.ReleaseWith(standing);
  co_return standing.Find<UIChest>();
}

void Window_ChestHolder::ShowReward(const Ptr<IInventoryItem>& reward) {
  if (const auto money = reward->Currency(); money && reward->Count())
    ThrowCoins({*money, reward->Count()->Value()}).Detach();
  else if (reward->Data())
    ThrowItem(reward).Detach();
}

// They land around the chest, one beside the other.
Task<> Window_ChestHolder::ThrowItem(Ptr<IInventoryItem> item) {
  const Ptr<Template> model = co_await item->Data()->DropPrefab().LoadSafe(&Object());
  if (!model || !Alive()) co_return;
  SceneObject& piece = Object().InScene()->Create(model->Root().Name, &Tf());
  piece.Tf().SetPosition(Mouth());
  const Bounds bounds = CopyLook(model->Root(), piece);
  piece.SetLayer(StageLayer(), true);

  constexpr float Distance = 1.5f, Height = 0.9f;
  constexpr double Seconds = 0.7;
  constexpr std::array Directions{-75.f, 75.f,  -110.f,
                                  110.f, -48.f, 48.f};  // to both sides of the chest, not before it
  const float around = Directions[size_t(_thrown++) % Directions.size()];
  const Quat facing = _chestPosition->Rotation() * Quat::Euler(0, around, 0);
  const float lift = bounds.IsEmpty() ? 0 : Mouth().Y - bounds.Min.Y;
  const Vec3 landing = _chestPosition->Position() + facing * Vec3{0, 0, Distance} + Vec3::Up * lift;
  Tweens::Jump(piece.Tf(), landing, Height, 1, Seconds).On(Clock::Unscaled);
  Tweens::TurnBy(piece.Tf(), {0, 360, 0}, Seconds).On(Clock::Unscaled);
}

Task<> Window_ChestHolder::ThrowCoins(CurrencyAmount money) {
  constexpr bool DoNotAttract = true;
  const auto coins = co_await DropCoins::Drop(money.Amount, Mouth(), money.Currency, DoNotAttract, Object().InScene());
  coins->Find<ParticleSystem>()->Main.UnscaledTime = true;
  coins->Object().SetLayer(StageLayer(), true);
}
