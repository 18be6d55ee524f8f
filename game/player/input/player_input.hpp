// Turns what the player presses into what the hero does.
#pragma once
#include <memory>
#include <string_view>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/layers.hpp"

class ActionBindings;
class InputAction;
class MainInput;
class Player;
class Texture;

// On a gamepad the right trigger is a modifier: with it the face buttons are skills and the kick, and the right stick
// picks a target. Most controls on the screen act as a gamepad, too, but their trigger changes only the right stick.
// While a window is open, only the keys for windows and for switching weapons count.
class PlayerInput : public Component {
 public:
  static constexpr int FrameOrder = -20;  // before PlayerMover

  PlayerInput();
  ~PlayerInput() override;

  // Where the mouse points. These keep their last values while the mouse doesn't aim.
  Vec3 MouseWorldPosition;              // on the surface under the cursor
  Vec3 MousePlanePosition;              // the same point, moved to the hero's height
  Vec3 DirectionToMouse;                // from the hero to MousePlanePosition, not normalized
  Vec3 CharacterPlaneMousePosition;     // where the mouse's ray crosses the hero's height
  Vec3 CharacterPlaneDirectionToMouse;  // from the hero to that point, normalized

  double HeavyPressedAt = -Infinity;
  float SlerpSpeed = 10;  // how fast he follows a change of the movement keys

  Event<bool> LootRevealHeld;  // the button that shows what the loot filter hides went down or up

  bool IsKeyboard() const { return _isKeyboard; }
  void SetKeyboard(bool isKeyboard);
  bool IsMouseAimActive() const;          // whether the last attack was a mouse click
  bool IsMouseControl() const;            // whether the mouse aims, and he has no target
  std::optional<Vec3> PointedAt() const;  // by the mouse; nullopt unless IsMouseControl()
  Ref<Collider> AimedBody() const;        // of the target; with IsMouseControl() of what he can hit under the mouse
  bool IsHeavyHeld() const;
  bool IsGameplayEnabled() const;

  void ToggleQuickMenu();

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  template <class F> void Bind(Event<InputAction&>& phase, F handler);
  void BindFighting();
  void BindSkill(InputAction& action, std::string_view slot);
  void BindInteraction();
  void BindTargeting();
  void BindWindowKeys();
  bool TakesAttack(const InputAction& attack);
  void WindowsChanged();

  static Vec3 ToWorld(Vec2 onScreen);
  Vec2 WantedMovement() const;
  Vec2 SmoothedMovement();
  void TurnHeldObject(Vec3& moveDirection);
  void Look(Vec3 stickDirection);
  void AimBow(Vec2 movement);
  void FindMousePoint();
  void ShowMouseDirection();
  void OnActiveInputDeviceChanged();

  Ref<::Player> _player;
  Ptr<ActionBindings> _bindings;
  Ref<SceneObject> _mouseDirection, _mouseWorldPositionIndicator;
  Ptr<Texture> _cursor;  // null: the system's arrow

  std::unique_ptr<MainInput> _inputActions;
  LayerMask _layers;  // that the mouse's ray hits
  Vec2 _lastMoveInput;
  bool _isKeyboard = false, _isMouseAimActive = false;
  bool _isInteractASkill = false;  // RT was held as a modifier when the interact button was last pressed
};
