// Input that is held: sticks, keys and the mouse, read in every frame.
#include "game/player/input/player_input.hpp"

#include "engine/input/action_bindings.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/game_cursor.hpp"
#include "game/player/input/main_input.hpp"
#include "game/player/input/mouse_ray.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/devices/active_input_device.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(PlayerInput);

namespace {
constexpr float LeastMovement = 0.01f, LeastTrigger = 0.1f;
constexpr float LookThreshold = 0.2f, LookThresholdBlocking = 0.8f;
constexpr float BlindAimDistance = 2;  // ahead of him, while the mouse is above the horizon

// Heads and limbs stick out of an enemy's colliders, so this casts a sphere instead of a ray.
Ref<Collider> BodyOn(const Ray& ray, float length) {
  constexpr float StandOut = 0.3f;
  static const LayerMask foes = Layers::Mask({"enemy", "enemy-controller", "enemy-controller-ghost", "destructible"});
  const auto met = Physics::Sweep(Shape::Sphere(StandOut), ray.Origin, ray.Direction, length, foes, Triggers::Ignore);
  const Ref<Health> health = met ? met->Collider->FindAbove<Health>() : nullptr;
  return health && health->IsAlive() ? met->Collider : nullptr;
}

bool HasMouse() { return Input::LastUsed(DeviceKind::Mouse) != nullptr; }
}  // namespace

PlayerInput::PlayerInput() = default;
PlayerInput::~PlayerInput() = default;

void PlayerInput::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("bindings", _bindings, Fill::Required);
  f("slerpSpeed", SlerpSpeed);
  f("mouseDirection", _mouseDirection);
  f("mouseWorldPositionIndicator", _mouseWorldPositionIndicator);
  f("cursor", _cursor);
}

void PlayerInput::OnCreated() {
  if (!Enabled()) return;
  _layers = ~Layers::Mask({"player", "player-weapon", "player-controller", "invulnerable-player", "ragdoll"});
  _inputActions = std::make_unique<MainInput>(_bindings->Data);
  ActiveInputDevice::Changed.Add(this, &PlayerInput::OnActiveInputDeviceChanged);
  OnActiveInputDeviceChanged();
  BindFighting();
  BindInteraction();
  BindTargeting();
  BindWindowKeys();
}

// The actions are enabled only now, since input is handled before the OnFirstFrame calls of the same frame, and the
// hero gets his equipment slots in one of those.
void PlayerInput::OnFirstFrame() {
  if (!_inputActions) return;
  _inputActions->Asset.Enable();
  WindowManager::ActiveWindows.Changed.Add(this, [this](const WindowStack&) { WindowsChanged(); });
  WindowsChanged();
}

void PlayerInput::OnDisabled() {
  _lastMoveInput = {};
  _player->Mover().Move({});
  _player->Blocker().WantsToBlock = false;
  ShowMouseDirection();
}

void PlayerInput::OnDestroyed() { _inputActions = nullptr; }

void PlayerInput::WindowsChanged() {
  if (!_inputActions) return;
  ActionMap& gameplay = _inputActions->Gameplay.Map;
  if (WindowManager::ActiveWindows.IsEmpty())
    gameplay.Enable();
  else
    gameplay.Disable();
}

void PlayerInput::OnActiveInputDeviceChanged() {
  SetKeyboard(ActiveInputDevice::Current() == InputDeviceChangeHandler::DebugInputType::MouseAndKeyboard);
}

void PlayerInput::SetKeyboard(bool isKeyboard) {
  if (std::exchange(_isKeyboard, isKeyboard) == isKeyboard || isKeyboard) return;
  _player->TargetFinder().ForceLockTarget();
  GameCursor::Hide();
}

bool PlayerInput::IsMouseAimActive() const { return _isMouseAimActive && HasMouse(); }
bool PlayerInput::IsMouseControl() const {
  return _isKeyboard && IsMouseAimActive() && !_player->TargetFinder().CurrentTarget();
}
std::optional<Vec3> PlayerInput::PointedAt() const {
  return IsMouseControl() ? std::optional(MouseWorldPosition) : std::nullopt;
}
Ref<Collider> PlayerInput::AimedBody() const {
  if (!IsMouseControl()) return _player->TargetFinder().CurrentTargetCollider();
  const std::optional<Ray> ray = MouseRay::Current();
  if (!ray) return nullptr;
  const auto seen = MouseRay::PerformRaycast(*ray, _layers);
  return BodyOn(*ray, seen ? Distance(ray->Origin, seen->Point) : Infinity);
}
bool PlayerInput::IsHeavyHeld() const { return _inputActions && _inputActions->Gameplay.HeavyAttack.IsPressed(); }
bool PlayerInput::IsGameplayEnabled() const { return _inputActions && _inputActions->Gameplay.Map.AnyEnabled(); }

void PlayerInput::OnFrame() {
  if (!_inputActions) return;
  if (WindowManager::ActiveWindows.Any()) {
    _player->Mover().Move({});
    return;
  }
  const auto& actions = _inputActions->Gameplay;

  const Vec2 movement = SmoothedMovement();
  Vec3 moveDirection = ToWorld(movement);
  TurnHeldObject(moveDirection);
  _player->Mover().Move(moveDirection);

  if (IsMouseAimActive()) FindMousePoint();
  Look(ToWorld(actions.Look.Value2()));

  if (actions.Block.PressedThisUpdate()) _player->Attacker().CancelAttack();
  _player->Blocker().WantsToBlock = actions.Block.IsPressed();
  if (actions.HeavyAttack.IsPressed() && _player->Equipment().IsBow()) AimBow(movement);
}

// Returns a direction along the ground. The camera looks down, so the horizontal part of its up axis points to the top
// of the screen.
Vec3 PlayerInput::ToWorld(Vec2 onScreen) {
  const auto camera = Camera::Main();
  if (!camera) return {};
  return Normalized(Flat(camera->Tf().Up())) * onScreen.Y + Normalized(Flat(camera->Tf().Right())) * onScreen.X;
}

// Zero while the interact button is down: then the stick and the movement keys scroll the list of things to use.
Vec2 PlayerInput::WantedMovement() const {
  return _inputActions->Gameplay.Interact.IsPressed() ? Vec2{} : _inputActions->Gameplay.Movement.Value2();
}

// A key is either down or up. So the hero starts gradually, as if a stick were pushed, but stops at once.
Vec2 PlayerInput::SmoothedMovement() {
  const bool isStopping = bool(_player->Interactor().Tapped());
  const Vec2 wanted = isStopping ? Vec2{} : WantedMovement();
  if (Length(wanted) <= LeastMovement) _lastMoveInput = {};
  const InputDevice* driver = _inputActions->Gameplay.Movement.Driver();
  if (!driver || driver->Info.Kind != DeviceKind::Keyboard) return wanted;
  return _lastMoveInput = Lerp(_lastMoveInput, wanted, float(Time::Delta()) * SlerpSpeed);
}

void PlayerInput::TurnHeldObject(Vec3& moveDirection) {
  PlayerMover& mover = _player->Mover();
  const float right = _inputActions->Gameplay.RT.Value(), left = _inputActions->Gameplay.LT.Value();
  mover.IsRotatingMovable = mover.Pulling.IsActive() && std::max(right, left) > LeastTrigger;
  if (mover.IsRotatingMovable) moveDirection = Tf().Right() * (left > LeastTrigger ? left : -right);
}

void PlayerInput::Look(Vec3 stickDirection) {
  const bool blocks = _inputActions->Gameplay.Block.IsPressed();
  if (_isKeyboard) {
    if (blocks && IsMouseAimActive()) _player->Mover().Look(CharacterPlaneDirectionToMouse);
  } else if (Length(stickDirection) > (blocks ? LookThresholdBlocking : LookThreshold)) {
    _player->Mover().Look(IsMouseAimActive() ? DirectionToMouse : stickDirection);
  }
}

void PlayerInput::AimBow(Vec2 movement) {
  _player->Attacker().AimRanged();
  if (_isKeyboard && IsMouseAimActive())  // even while he has a target: the reticle has to follow the mouse
    _player->Mover().AimMouse(MouseWorldPosition, DirectionToMouse);
  else
    _player->Mover().AimStick(_isKeyboard ? movement : _inputActions->Gameplay.Look.Value2());
}

void PlayerInput::FindMousePoint() {
  const std::optional<Ray> ray = MouseRay::Current();
  if (!ray) return;
  const Vec3 hero = Tf().Position();
  const float toPlane = ray->Direction.Y != 0 ? (hero.Y - ray->Origin.Y) / ray->Direction.Y : 0;
  CharacterPlaneMousePosition = toPlane > 0 ? ray->At(toPlane) : hero + Tf().Forward() * BlindAimDistance;
  CharacterPlaneDirectionToMouse = Normalized(CharacterPlaneMousePosition - hero);

  const auto seen = MouseRay::PerformRaycast(*ray, _layers);
  MouseWorldPosition = seen ? seen->Point : CharacterPlaneMousePosition;
  DirectionToMouse = Flat(MouseWorldPosition - hero);
  MousePlanePosition = hero + DirectionToMouse;
}

void PlayerInput::ShowMouseDirection() {
  const bool isShown = Enabled() && IsMouseAimActive();
  if (_mouseDirection) {
    _mouseDirection->SetActive(isShown);
    if (isShown && CharacterPlaneDirectionToMouse != Vec3::Zero)
      _mouseDirection->Tf().SetRotation(Quat::Look(CharacterPlaneDirectionToMouse));
  }
  if (_mouseWorldPositionIndicator) {
    _mouseWorldPositionIndicator->SetActive(isShown);
    if (isShown) _mouseWorldPositionIndicator->Tf().SetPosition(MouseWorldPosition);
  }
}

// The indicators are the hero's children, and he has moved and turned since the input was read.
void PlayerInput::OnLateFrame() { ShowMouseDirection(); }
