// What each button does when it is pressed.
#include "engine/input/input.hpp"
#include "engine/ui/hit_test.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/player/input/game_cursor.hpp"
#include "game/player/input/main_input.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/potions/player_heal_potion_user.hpp"
#include "game/player/skills/player_skills.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/devices/active_input_device.hpp"
#include "game/ui/kit/overlays/busy_overlay.hpp"
#include "game/ui/kit/overlays/gui_overlay.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_Donate;
class Window_DungeonMap;
class Window_Equipment;
class Window_Inventory;
class Window_Map;
class Window_Masteries;
class Window_Quests;
class Window_QuickMenu;

namespace {
bool IsFrom(const InputAction& action, DeviceKind kind) {
  return action.Driver() && action.Driver()->Info.Kind == kind;
}

// Whether the trigger changes the meaning of other buttons. Only a gamepad's trigger does: on the keyboard and on the
// screen, skills and the kick have buttons of their own. The buttons on the screen are a gamepad that isn't Native. So
// is the one by which the developer console plays the hero, but its trigger counts unless touch was used last.
bool IsHeldAsModifier(const InputAction& trigger) {
  if (!trigger.IsPressed() || !IsFrom(trigger, DeviceKind::Gamepad)) return false;
  return trigger.Driver()->Info.Native ||
         ActiveInputDevice::Current() != InputDeviceChangeHandler::DebugInputType::Touch;
}

// A window that opens cancels held buttons. That doesn't count as a release.
bool IsLetGo() { return WindowManager::ActiveWindows.IsEmpty(); }

void OpenOverlayWindow(const IWindowHandler& window) {
  WindowManager::OpenOrBringToFrontWindowAsync(TWindowHandlerWrapper(window)).Detach();
}

bool AwaitsAnswer(Ref<WindowBase> window) {
  const auto asking = window.As<IAsksPlayer>();
  return asking && asking->AwaitsAnswer();
}

// Opens the window and closes all others. Does nothing while one of them awaits the player's answer, or while an ad or
// something else must not be interrupted.
void ChangeWindowTo(const IWindowHandler& window) {
  if (BusyOverlay::IsHeld()) return;
  const std::vector others(WindowManager::ActiveWindows.Windows());
  if (std::ranges::any_of(others, &AwaitsAnswer)) return;
  OpenOverlayWindow(window);
  for (auto open : others)
    if (open && open->Handler() != window) open->Close();
}
}  // namespace

// Actions raise their events even while this component is off, but a dead hero must not roll.
template <class F> void PlayerInput::Bind(Event<InputAction&>& phase, F handler) {
  phase.Add(this, [this, handler](InputAction&) {
    if (Running()) handler();
  });
}

void PlayerInput::BindFighting() {
  using enum WeaponData::AttackType;
  auto& actions = _inputActions->Gameplay;
  Bind(actions.Kick.Performed, [&] {
    if (IsHeldAsModifier(actions.RT) || IsFrom(actions.Kick, DeviceKind::Keyboard)) _player->Attacker().Kick();
  });
  Bind(actions.LightAttack.Performed, [&] {
    if (!IsHeldAsModifier(actions.RT) && TakesAttack(actions.LightAttack)) _player->Attacker().Attack(Light);
  });
  Bind(actions.HeavyAttack.Performed, [&] {
    HeavyPressedAt = Time::Now();
    if (TakesAttack(actions.HeavyAttack)) _player->Attacker().Attack(Heavy);
  });
  Bind(actions.HeavyAttack.Cancelled, [&] {
    if (IsLetGo() && _player->Equipment().IsBow()) _player->Attacker().ShootRanged();
  });
  Bind(actions.HealPotion.Performed, [&] {
    if (!actions.Interact.IsPressed()) _player->Potions().Use();
  });
  Bind(actions.Roll.Performed, [&] {
    if (!actions.Roll.IsPressed() || IsHeldAsModifier(actions.RT)) return;
    _player->Mover().Move(ToWorld(WantedMovement()));  // where the stick points now, not where it did a frame ago
    _player->Mover().DiveRoll();
  });
  Bind(actions.Run.Performed, [&] { _player->Mover().ToggleSprint(); });
  BindSkill(actions.SkillY, "1");
  BindSkill(actions.SkillX, "2");
  BindSkill(actions.SkillA, "3");

  auto switchHand = [&](InputAction& action, void (PlayerEquipment::*change)()) {
    Bind(action.Performed, [this, &action, change] {
      const bool movesFocus = WindowManager::ActiveWindows.Any() && !IsFrom(action, DeviceKind::Keyboard);
      if (!movesFocus) (_player->Equipment().*change)();
    });
  };
  switchHand(_inputActions->Global.ChangeLeftSlot, &PlayerEquipment::SwitchSecondaryHand);
  switchHand(_inputActions->Global.ChangeRightSlot, &PlayerEquipment::SwitchMainHand);
}

// Returns false for a click on the interface. Any other attack decides whether the mouse aims from now on.
bool PlayerInput::TakesAttack(const InputAction& attack) {
  const bool isClick = IsFrom(attack, DeviceKind::Mouse);
  if (isClick && HitTest(Input::Value(MouseControl::Position)).Object) return false;
  _isMouseAimActive = isClick;
  if (isClick) FindMousePoint();  // the first click aims as well as any other
  return true;
}

void PlayerInput::BindSkill(InputAction& action, std::string_view slot) {
  Bind(action.Performed, [this, &action, slot] {
    if (IsHeldAsModifier(_inputActions->Gameplay.RT) || IsFrom(action, DeviceKind::Keyboard))
      _player->Skills().PressSkill(slot);
  });
  action.Cancelled.Add(this, [this, slot](InputAction&) {
    if (Running())
      _player->Skills().ReleaseSkill(slot);
    else
      _player->Skills().EndHold(slot);  // otherwise the hold would go on, and recall a dead hero's summons
  });
}

void PlayerInput::BindInteraction() {
  auto& actions = _inputActions->Gameplay;
  // With RT the button is a skill, even if RT is released before the button.
  actions.Interact.Performed.Add(
      this, [this](InputAction&) { _isInteractASkill = IsHeldAsModifier(_inputActions->Gameplay.RT); });
  Bind(actions.Interact.Cancelled, [&] {
    if (!_isInteractASkill && !IsHeldAsModifier(actions.RT) && IsLetGo()) _player->Interactor().InteractSelected();
  });
  Bind(actions.InteractionScrollUp.Performed, [&] {
    if (actions.Interact.IsPressed()) _player->Interactor().ScrollUp();
  });
  Bind(actions.InteractionScrollDown.Performed, [&] {
    if (actions.Interact.IsPressed()) _player->Interactor().ScrollDown();
  });
  Bind(actions.IgnoreLootFilters.Performed, [&] {
    // The left trigger, and the button on the screen that stands for it, turn what he holds.
    const bool turns = _player->Mover().Pulling.IsActive() && !IsFrom(actions.IgnoreLootFilters, DeviceKind::Keyboard);
    if (!turns) LootRevealHeld.RaiseGuarded(true);
  });
  actions.IgnoreLootFilters.Cancelled.Add(this, [this](InputAction&) { LootRevealHeld.RaiseGuarded(false); });
}

void PlayerInput::BindTargeting() {
  auto& actions = _inputActions->Gameplay;
  _player->TargetFinder().LockStateChanged.Add(
      this, [](PlayerTargetFinder& finder) { HeroHooks::LockStateChanged.RaiseGuarded(finder); });
  Bind(actions.LockTarget.Performed, [&] { _player->TargetFinder().ToggleAutoLock(); });
  Bind(actions.SelectTarget.Performed, [&] {
    // A trigger on the screen counts too.
    const bool isMeant = actions.RT.IsPressed() && !IsFrom(actions.RT, DeviceKind::Keyboard);
    if (isMeant) _player->TargetFinder().SelectLockedTarget(actions.SelectTarget.Value2());
  });
  Bind(actions.ForceLockTarget.Started, [&] {
    _player->TargetFinder().ForceLockTarget();
    GameCursor::Hide();
  });
  Bind(actions.ForceUnlockTarget.Started, [&] {
    _player->TargetFinder().ForceUnlockTarget();
    GameCursor::Show(_cursor);
  });
  // Even for a dead hero: the player has a window to click on.
  _inputActions->Global.ShowMouse.Performed.Add(this, [this](InputAction&) { GameCursor::Show(_cursor); });
}

void PlayerInput::BindWindowKeys() {
  auto& keys = _inputActions->Global;
  Bind(keys.Inventory.Performed, [] { ChangeWindowTo(WindowOf<Window_Inventory>); });
  Bind(keys.Equipment.Performed, [] { ChangeWindowTo(WindowOf<Window_Equipment>); });
  Bind(keys.Mastery.Performed, [] { ChangeWindowTo(WindowOf<Window_Masteries>); });
  Bind(keys.Quests.Performed, [] { ChangeWindowTo(WindowOf<Window_Quests>); });
  Bind(keys.Donate.Performed, [] { OpenOverlayWindow(WindowOf<Window_Donate>); });
  Bind(keys.Map.Performed, [] {
    if (Facade::InDungeon())
      ChangeWindowTo(WindowOf<Window_DungeonMap>);
    else
      ChangeWindowTo(WindowOf<Window_Map>);
  });
  Bind(keys.Teleport.Performed, [&] {
    if (WindowManager::ActiveWindows.Topmost()) return;  // in a window the D-pad moves the focus
    if (!_inputActions->Gameplay.Interact.IsPressed()) HeroHooks::WantsToTravel.RaiseGuarded();
  });
  Bind(keys.Settings.Performed, [&] {  // while anything is open, these keys go back instead
    const bool isOverlayShown = Facade::GuiOverlay && Facade::GuiOverlay->Activator.IsActive();
    if (!isOverlayShown && !WindowManager::ActiveWindows.Any()) ToggleQuickMenu();
  });
  Bind(keys.Menu.Performed, [&] {
    if (keys.Menu.Driver() && keys.Menu.Driver()->Info.Native) ToggleQuickMenu();
  });
}

void PlayerInput::ToggleQuickMenu() {
  if (Scenes::Active().Name() == "Menu") return;
  const auto topmost = WindowManager::ActiveWindows.Topmost();
  if (!topmost)
    WindowManager::OpenWindowAsync(WindowOf<Window_QuickMenu>).Detach();
  else if (topmost->Handler() == WindowOf<Window_QuickMenu>)
    topmost->Close();
}
