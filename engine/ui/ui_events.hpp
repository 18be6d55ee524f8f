// Pointers, drags and the focus: who hears of them, and when.
#pragma once
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/input/control.hpp"
#include "engine/ui/pointer_event.hpp"

class UiCanvas;
class UiSelectable;

// What a device says of a pointer in this frame.
struct PointerState {
  int Id = 0;  // a finger's, from 0 on, or UiEvents::Mouse
  Vec2 Position;
  bool Down[3]{};  // by PointerButton; a finger has the first alone
  Vec2 Scroll;
};

// There is one while its component is enabled somewhere; callers test it.
class UiEvents : public Component {
 public:
  static constexpr int Mouse = -1;
  static UiEvents* Current();

  bool IsOverUi(int pointer = Mouse) const;  // as the last input left it
  SceneObject* Selected() const { return _selected.Get(); }
  void Select(SceneObject* what);  // none: nothing has the focus
  Event<> SelectionChanged;
  bool ShowsFocus() const { return _showsFocus; }  // not after a pointer was pressed

  // Whether keys and gamepads move the focus and submit. Windows and the console switch it on while they are open.
  bool Navigates = false;

  // Called in the input phase of each frame.
  void Handle(std::span<const PointerState> pointers);  // fingers that are missing have been lifted
  void Move(MoveDirection direction);
  void Submit() { Submit(_selected); }
  void Submit(const Ref<SceneObject>& control);  // a key of its own, wherever the focus is
  static constexpr ControlId SubmitKeys[]{Key::Enter, Key::NumpadEnter, PadControl::ButtonSouth};

  // Nobody means what he hasn't seen. A control takes no press for this long after it has come under a pointer or the
  // focus, unless the player himself has led there; and nobody leads to what has only just come.
  static inline double SecondsToSee = 0.6;
  static bool HasJustCome(double since) { return Time::Now(Clock::Unscaled) - since < SecondsToSee - 1e-6; }
  bool HasFocusJustCome() const { return HasJustCome(_focusSince); }
  void Renew(const UiSelectable& control);  // it does another thing from now on: for who is on it, it has just come

  // What opens in the course of a press was asked for, and many know where to press there: it takes presses as soon as
  // it is there. Only the same press once more, at the same place or by a key that submits, was meant for what it
  // covers.
  struct Asking {
    Vec2 At;
    bool Submits;
  };
  static std::optional<Asking> PressNow();  // none: this isn't called in the course of one
  void Expect(const UiCanvas& canvas, const Asking& asking);

  void Lose(int pointer);  // it was taken away or unplugged: the next Handle lets go of it, without a click

  void Describe(Fields& f) override { f("navigates", Navigates); }
  UiEvents();
  ~UiEvents() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct Press;
  struct Pointer;
  struct Spot {  // where a pointer rests, and since when the control there has come to it by itself
    Vec2 Position;
    Ref<UiSelectable> Control;
    double Since;
  };
  Pointer& PointerOf(int id);
  void Update(Pointer& pointer, const PointerState& state);
  void Hover(Pointer& pointer, SceneObject* over);
  void Begin(Press& press, const Spot& rest);
  void MoveTo(Press& press, Vec2 position);
  void BeginDrag(Press& press);
  void End(Press& press);
  void ShowFocus(bool shows);

  bool TakesPress(const UiSelectable& control, double since, bool isAnotherPress) const;
  static void Follow(Spot& spot, Vec2 position, const SceneObject* there);

  std::optional<Spot> _lastTap;  // where the next finger is likely to come down
  double _focusSince = 0;
  Ref<const UiCanvas> _expected;
  double _expectedSince = 0;
  Asking _asked{};  // and what was pressed there since then
  Vec2 _pressedAt;
  Ref<UiSelectable> _lastUsed;  // whoever presses it once more means it, though it may have moved meanwhile

  Ref<SceneObject> _selected;
  bool _showsFocus = true;
  std::vector<std::unique_ptr<Pointer>> _pointers;
};
