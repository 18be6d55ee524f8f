/*
 * Puts a chest's model on the stage and throws copies of the rewards out of it. Initialize empties
 * the chest's place, waits for the template and clones it there. ShowReward then chooses between
 * coins and an item's model, and both ways wait for something to load or drop before they go on.
 * Both throws start at Mouth(), but only items ask NextLanding for a spot, and so only they
 * advance _thrown.
 */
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
  // The holder can be destroyed while the template loads, so this check must come before any
  // member is used again.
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
  // Currency goes first: a reward with both a currency and a count is thrown as coins even if it
  // has Data() too. A reward that fits neither case shows nothing.
  if (const auto money = reward->Currency(); money && reward->Count())
    ThrowCoins({*money, reward->Count()->Value()}).Detach();
  else if (reward->Data())
    ThrowItem(reward).Detach();
}

Task<> Window_ChestHolder::ThrowItem(Ptr<IInventoryItem> item) {
  const Ptr<Template> model = co_await item->Data()->DropPrefab().LoadSafe(&Object());
  if (!model || !Alive()) co_return;
  SceneObject& piece = Object().InScene()->Create(model->Root().Name, &Tf());
  piece.Tf().SetPosition(Mouth());
  const Bounds bounds = CopyLook(model->Root(), piece);
  piece.SetLayer(StageLayer(), true);

  constexpr float JumpHeight = 0.9f;
  constexpr double Seconds = 0.7;
  // The piece stands at Mouth(), so this is how far its origin is above its lowest point. With the
  // mouth at a height of 2 and the bottom of the bounds at 1.75, the jump ends 0.25 above the
  // landing spot, and the model does not sink into the ground.
  const float aboveItsFoot = bounds.IsEmpty() ? 0 : Mouth().Y - bounds.Min.Y;
  Tweens::Jump(piece.Tf(), NextLanding() + Vec3::Up * aboveItsFoot, JumpHeight, 1, Seconds).On(Clock::Unscaled);
  Tweens::TurnBy(piece.Tf(), {0, 360, 0}, Seconds).On(Clock::Unscaled);
}

// Returns where the next reward lands: to the left and right of the chest in turn, but not in front of it, where the
// row of cells is.
Vec3 Window_ChestHolder::NextLanding() {
  constexpr float Distance = 1.5f;
  constexpr std::array Directions{-75.f, 75.f, -110.f, 110.f, -48.f, 48.f};
  // The directions repeat after six items: the seventh has 6 % 6 = 0 and goes to -75 degrees, like
  // the first.
  const float direction = Directions[size_t(_thrown++) % Directions.size()];
  return _chestPosition->ToWorld(Quat::Euler(0, direction, 0) * Vec3{0, 0, Distance});
}

Task<> Window_ChestHolder::ThrowCoins(CurrencyAmount money) {
  constexpr bool DoNotAttract = true;
  const auto coins = co_await DropCoins::Drop(money.Amount, Mouth(), money.Currency, DoNotAttract, Object().InScene());
  // The coins already exist at this point, so if the holder has gone they must be destroyed here.
  if (!Alive()) {
    coins->Object().Destroy();
    co_return;
  }
  coins->Find<ParticleSystem>()->Main.UnscaledTime = true;
  coins->Object().SetLayer(StageLayer(), true);
}
