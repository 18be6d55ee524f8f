// The stick on the screen with which a finger moves the hero.
#pragma once
#include <optional>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class OnScreenControl;
class UiRect;
struct MobileUI;

// Its own rectangle is the zone in which a touch grabs the stick. Changes of the player's layout are applied at once.
class UIKorvaneMovementJoystick : public Component,
                                  public IPointerDown,
                                  public IPointerUp,
                                  public IDragPotential,
                                  public IDrag {
 public:
  static Ref<UIKorvaneMovementJoystick> At(Vec2 screen);  // returns the stick whose zone contains this pixel, or null

  UiRect& Zone() const;
  Vec2 HomePosition() const;             // the anchored position at which the stick's base rests
  Vec2 Value() const { return _input; }  // the length is at most 1
  void ApplyLayout();
  void Release();

  void OnCreated() override;
  void OnFirstFrame() override { ApplyLayout(); }
  void OnFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnDragPotential(PointerEvent& event) override { event.UsesThreshold = false; }
  void OnDrag(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void GoHome();
  void MoveBaseTo(Vec2 screen, const Camera* camera);

  Ref<OnScreenControl> _inputRouter;
  Ref<UiRect> _background, _handle;
  float _deadZone = 0;

  Ref<MobileUI> _settings;
  Rect _shownZone;
  Vec2 _defaultZoneOffsetMin, _defaultZoneOffsetMax, _defaultStickPosition;
  Vec2 _input;
  std::optional<int> _pointerId;
};
