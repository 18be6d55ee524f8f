/*
 * Leads the hero to the anvil, opens the crafting window and acts out what happens in it. Use
 * locks his legs and runs Forge, which moves the camera, steps him up, frees his hands and hands
 * over to RunWindow. From then on the window's events drive the hammer and the preview, until the
 * window closes or the hero dies. Two Finally guards undo this in reverse: LeaveTable clears the
 * table when Forge ends, and letGo frees the legs when Use ends. _hero, _window and _hammer are
 * shared by these steps.
 */
#include "game/world/forge/crafting_anvil_interactable.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/collider.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/tween/tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/crafting/window_crafting.hpp"

REGISTER_TYPE(CraftingAnvilInteractable);

namespace {
// The keys under which the anvil takes over the hero's legs, hands and hammer arm.
constexpr Name LegsKey = "crafting", HandsKey = "crafting-anvil", HammerArmKey = "crafting-hammer";
// While these animator flags are set, the hero stands at the anvil instead of idling.
constexpr Name AtAnvilFlag = "item-hammer", LeaningFlag = "item-hammer-lean";
constexpr double CameraSeconds = 0.5, StepUpSeconds = 0.5, ShapingSeconds = 0.1;
constexpr float PoseFade = 0.5f;

// One list for locking and unlocking, so that Use releases exactly the stacks that it activated.
std::array<ActivationStack*, 3> LegsOf(Player& hero) {
  PlayerMover& mover = hero.Mover();
  return {&mover.MoverDisabler, &mover.MovementDeactivator, &mover.RotationDeactivator};
}
}  // namespace

Task<Ptr<Sprite>> CraftingAnvilInteractable::IconProvider() {
  return AssetRef<Sprite>("function_icon_anvil").LoadSafe();
}

void CraftingAnvilInteractable::OnCreated() {
  _virtualCamera->SetActive(false);
  _virtualCameraIntermediate->SetActive(false);
  ShowPreview(nullptr);
}

// Hero, anvil and window may each be destroyed during any wait, so every step of the clean-up checks that its object
// exists.
Task<> CraftingAnvilInteractable::Use(Ref<Player> hero) {
  _hero = hero;
  for (auto* stack : LegsOf(*hero)) stack->Activate(LegsKey);
  _virtualCameraIntermediate->SetActive(true);
  // Runs however Use ends, even if a wait is cancelled. The hero may be gone by then, but the
  // camera is still switched off.
  Finally letGo{[&] {
    if (_virtualCameraIntermediate) _virtualCameraIntermediate->SetActive(false);
    if (!hero) return;
    for (auto* stack : LegsOf(*hero)) stack->TryDeactivate(LegsKey);
  }};

  try {
    co_await Forge().Quiet();
  } catch (const std::exception& error) {
    // If the anvil or the hero is gone, the error isn't logged. In both cases Use goes on to the
    // last wait.
    if (Alive() && hero) Log::Exception(error, this);
  }
  // LeaveTable has switched the close camera off by now, while the intermediate one stays on. The
  // legs remain locked for this half second, so the hero can't walk off before the camera is back.
  co_await Wait::Seconds(CameraSeconds, this);
}

Task<> CraftingAnvilInteractable::Forge() {
  // Set up before the first wait, so that each early return and each exception below passes
  // through LeaveTable.
  Finally leave{[this] { LeaveTable(); }};
  // Cancelled as soon as either the anvil or the hero is gone.
  const CancelSource both = CancelSource::Linked(this, _hero);
  co_await Wait::Seconds(CameraSeconds, both);

  _virtualCamera->SetActive(true);
  const Task<bool> hands = _hero->Equipment().FreeHands(HandsKey, {this, &CraftingAnvilInteractable::HideShields});
  co_await Sequence(_hero.Get())
      .Append(Tweens::Move(_hero->Tf(), _playerPosition->Position(), StepUpSeconds))
      .Join(Tweens::Turn(_hero->Tf(), _playerPosition->Rotation(), StepUpSeconds));
  // The result of freeing the hands is collected after the step up, so both have finished here.
  // The hero may have died or vanished meanwhile, and the order of the tests keeps his health from
  // being read after a cancellation.
  if (!co_await hands || both.Cancelled() || !_hero->Health()->IsAlive()) co_return;
  if (!_hero->Animator()->PlayLocked("item-hammer-lean-table-start")->EntranceSuccess()) co_return;
  // The active arm may be missing. LeaveTable tries all weapon slots with the same key, so it
  // needn't know which arm was switched off.
  if (auto* arm = _hero->Equipment().ActiveRightArmSlot()) arm->Deactivator.Activate(HammerArmKey);
  co_await RunWindow();
}

Task<> CraftingAnvilInteractable::RunWindow() {
  _window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_Crafting>);
  _window->ClickedHit.Add(this, &CraftingAnvilInteractable::Swing);
  _window->SchemaSelected.Add(this, &CraftingAnvilInteractable::ShowPreview);
  _window->BeginCrafting.Add(this, &CraftingAnvilInteractable::TakeHammer);
  _window->EndCrafting.Add(this, &CraftingAnvilInteractable::PutHammerDown);
  // Keeps Forge, and with it the clean-up, waiting for as long as the window is in use. A null
  // _window means that it was destroyed, which counts as closed.
  co_await Wait::Until(this, [this] {
    return !_window || _window->State() == WindowBase::WindowState::Closed || !_hero || !_hero->Health()->IsAlive();
  });
}

void CraftingAnvilInteractable::HideShields() const {
  // Slots without data are empty and are skipped.
  for (auto* slot : _hero->Equipment().HeroWeaponSlots())
    if (slot->Data() && slot->Data()->ItemCategory().Is(ItemCategory::Shield)) slot->Hider.Activate(HandsKey);
}

// Can run after Forge has stopped at any step, so it relies on null checks and TryDeactivate
// instead of assuming that the window, the hammer or the locks exist.
void CraftingAnvilInteractable::LeaveTable() {
  if (_window && !_window->IsClosingOrClosed()) _window->Object().Destroy();  // the hero died, or the area is unloaded
  if (_craftingItemPreview) _craftingItemPreview->SetActive(false);
  if (_hero) {
    const auto hands = _hero->Equipment().HeroWeaponSlots();
    _hero->Equipment().ReturnHands(HandsKey);
    for (auto* slot : hands) slot->Hider.TryDeactivate(HandsKey);
    _hero->Animator()->Animator().SetInteger(AtAnvilFlag, 0);
    _hero->Animator()->Animator().SetInteger(LeaningFlag, 0);
    for (auto* slot : hands) slot->Deactivator.TryDeactivate(HammerArmKey);
  }
  DestroyHammer();
  if (_virtualCamera) _virtualCamera->SetActive(false);
}

// The hammer

void CraftingAnvilInteractable::TakeHammer() {
  _hero->Animator()->Animator().SetInteger(LeaningFlag, 0);
  // Forge started the leaning animation with PlayLocked, so this one has to ignore the lock to
  // replace it.
  _hero->Animator()->Play({.Animation = "item-hammer-idle", .CrossFade = PoseFade, .IgnoreLocked = true});
  // If crafting begins twice without an end, the first hammer would otherwise be left behind.
  DestroyHammer();

  const Ref<Transform> holder = _hero->Equipment().CraftingHammerHolder();
  // Cloned under the holder to take its place there, then detached from it; the TrackTransform
  // gets the holder as its source, so the link doesn't depend on the hierarchy.
  _hammer = &Clone(_rightHandHammerTemplate->Root(), Place::Under(*holder));
  _hammer->Add<TrackTransform>().Source = holder;
  _hammer->Tf().SetParent(nullptr);
  // The hammer is for show: without colliders it can't push anything, and kinematic bodies don't
  // fall.
  for (auto collider : _hammer->FindAllBelow<Collider>()) collider->SetEnabled(false);
  for (auto body : _hammer->FindAllBelow<RigidBody>()) body->SetKinematic(true);
}

void CraftingAnvilInteractable::PutHammerDown() {
  _hero->Animator()->Play({.Animation = "item-hammer-lean-table-idle", .CrossFade = PoseFade, .IgnoreLocked = true});
  DestroyHammer();
}

void CraftingAnvilInteractable::DestroyHammer() {
  // The field is cleared before the hammer is destroyed, so repeated calls from PutHammerDown and
  // LeaveTable do nothing.
  if (const auto hammer = std::exchange(_hammer, nullptr)) hammer->Destroy();
}

void CraftingAnvilInteractable::Swing() {
  const auto swing = _hero->Animator()->Play({.Animation = "item-hammer-hit", .LockLayer = true, .CrossFade = 0.1f});
  // A swing whose animation can't begin makes no sound and lands no blow.
  if (!swing->EntranceSuccess()) return;
  // The blow counts at the animation's "hit" event, not at the click, so that sparks and progress
  // match the picture.
  swing->SubscribeForEvent("hit", this, &CraftingAnvilInteractable::LandBlow);
  SoundManager::PlaySfx2D(_swingSfx);
  _swingImpulseSource->Fire();
}

void CraftingAnvilInteractable::LandBlow() {
  if (!_window) return;  // closed in the middle of the swing
  // Applied before the progress is read below, so the piece takes the shape that includes this
  // blow. A miss also gives sparks and a shake, but another sound.
  const bool landed = _window->ApplyHit();
  _hitSparkVfx->Play();
  _hitImpulseSource->Fire();
  SoundManager::PlaySfx2D(landed ? _landHitSfx : _missHitSfx);
  ShapePreview(Clamp01(_window->NormalizedProgress()));
}

// The piece on the anvil

void CraftingAnvilInteractable::ShowPreview(Ref<CraftingSchemaData> schema) {
  const Transform& raw = *_craftingItemPreviewStartState;
  // A shaping tween that still ran would move the piece away from the pose set below.
  _shaping.Kill();
  _craftingItemPreview->SetActive(bool(schema));
  _craftingItemPreview->Tf().SetLocalPose(raw.LocalPosition(), raw.LocalRotation());
  _craftingItemPreview->Tf().SetLocalScale(raw.LocalScale());
}

void CraftingAnvilInteractable::ShapePreview(float progress) {
  const Transform& raw = *_craftingItemPreviewStartState;
  const Transform& finished = *_craftingItemPreviewEndState;
  Transform& piece = _craftingItemPreview->Tf();
  // Computed from the raw and finished states, not from the piece's current pose, so an
  // interrupted tween leaves no error behind. With a raw scale of 1 and a finished one of 2,
  // progress 0.25 gives 1.25.
  const Vec3 position = Lerp(raw.LocalPosition(), finished.LocalPosition(), progress);
  const Vec3 scale = Lerp(raw.LocalScale(), finished.LocalScale(), progress);
  const Quat rotation = Lerp(raw.LocalRotation(), finished.LocalRotation(), progress);
  // OutBack goes slightly past the target and returns, so the metal seems to spring under the
  // blow. Keeping the sequence lets ShowPreview stop it.
  _shaping = Sequence(this)
                 .Append(Tweens::MoveLocal(piece, position, ShapingSeconds).Ease(Ease::OutBack))
                 .Join(Tweens::Scale(piece, scale, ShapingSeconds).Ease(Ease::OutBack))
                 .Join(Tweens::TurnLocal(piece, rotation, ShapingSeconds).Ease(Ease::OutBack));
}

void CraftingAnvilInteractable::Describe(Fields& f) {
  f("hitImpulseSource", _hitImpulseSource, Fill::Required);
  f("swingImpulseSource", _swingImpulseSource, Fill::Required);
  f("swingSfx", _swingSfx);
  f("missHitSfx", _missHitSfx);
  f("landHitSfx", _landHitSfx);
  f("hitSparkVfx", _hitSparkVfx, Fill::Required);
  f("playerPosition", _playerPosition, Fill::Required);
  f("rightHandHammerTemplate", _rightHandHammerTemplate, Fill::Required);
  f("virtualCamera", _virtualCamera, Fill::Required);
  f("virtualCameraIntermediate", _virtualCameraIntermediate, Fill::Required);
  f("craftingItemPreview", _craftingItemPreview, Fill::Required);
  f("craftingItemPreviewStartState", _craftingItemPreviewStartState, Fill::Required);
  f("craftingItemPreviewEndState", _craftingItemPreviewEndState, Fill::Required);
}
