// Shows how to cross the wall between the map and the regions. Each of the six hints comes at most twice in the
// player's life, and at most once while a map is open.
#pragma once
#include <optional>
#include <set>

#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"
#include "game/ui/windows/map/zoom/map_zoom_demonstrations.hpp"

class UiGroup;

class MapZoomHint : public Component {
 public:
  using Direction = MapZoomHintDirection;
  using Input = MapZoomHintInput;
  static constexpr int ShowsPerHint = 2;
  static constexpr Direction Directions[]{Direction::Out, Direction::In};
  static constexpr Input Inputs[]{Input::Pinch, Input::Slider, Input::Wheel};

  static bool AnyLeft();
  static int ShownCount(Direction direction, Input input);
  static std::string KeyOf(Direction direction, Input input);  // "Out-Pinch"
  static bool TouchIsActive();

  // For the console.
  static std::string Report();
  static std::string ResetCounters();
  static std::string Preview(std::string direction, std::string input);

  void Init(Ref<UiRect> mapSlider, Ref<UiRect> regionsSlider);
  Task<> OfferAtOpening(double openedAt, Callback<std::optional<Direction>()> limitReached);
  // Shows and counts the hint, unless a hint is visible now, or this one was shown since the map opened, or often
  // enough before.
  void Offer(Direction direction, Input input);
  void Show(Direction direction, Input input);
  void Hide();

  bool IsShown() const { return _isShown; }
  Direction ShownDirection() const { return _shownDirection; }
  Input ShownInput() const { return _shownInput; }

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void StopDemonstrations();

  static inline Ref<MapZoomHint> _current;

  Ref<UiGroup> _canvasGroup;
  float _visibleSeconds = 5, _fadeSeconds = 0.25f, _openingDelaySeconds = 1;
  Ref<CentreZoomDemonstration> _centre;
  Ref<SliderZoomDemonstration> _slider;

  Ref<UiRect> _mapSlider, _regionsSlider;
  bool _isShown = false;
  Direction _shownDirection{};
  Input _shownInput{};
  double _shownAt = 0;
  std::set<std::pair<Direction, Input>> _shownThisOpening;
};
