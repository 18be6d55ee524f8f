// One bar of the forge's game: a cursor sweeps to and fro over some zones, and each strike hits one or misses.
#pragma once
#include <span>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class UiGroup;
class UiRect;
class UiSlider;
class WindowCraftingBarDifficulty;

class Window_CraftingBar : public Component {
 public:
  struct Zone {
    Ref<UiRect> Area;
    bool IsStruck = false;
  };

  void Initialize(Ptr<WindowCraftingBarDifficulty> difficulty);
  void SetActive(bool isActive);  // bright, or dimmed
  void Play();
  void Stop();
  bool ApplyHit();  // whether it struck a new zone; does nothing while the bar doesn't play

  bool IsActive() const { return _isActive; }
  bool IsPlaying() const { return _isPlaying; }
  int AllHitPointsCount() const { return int(_zones.size()); }
  int CompletedHitsCount() const { return int(std::ranges::count(_zones, true, &Zone::IsStruck)); }
  int MissedHitsCount() const { return _misses; }
  bool IsCompleted() const { return CompletedHitsCount() >= AllHitPointsCount(); }
  std::span<const Zone> Zones() const { return _zones; }
  Vec3 CursorPosition() const;

  void Describe(Fields& f) override;

 private:
  UiRect& AddToTrack(const UiRect& model);
  void ShowStrike();
  void LeaveMissMarker();

  Ref<UiSlider> _slider;
  Ref<SceneObject> _cursor, _hitVfx;
  Ref<UiGroup> _canvasGroup;
  Ref<UiRect> _holder;  // its layout spreads the zones
  // Both are inactive. The punch animation scales the first child of each. The layout must ignore the miss markers.
  Ref<UiRect> _zoneTemplate, _missTemplate;
  Color _pendingColor, _completedColor;

  Ptr<WindowCraftingBarDifficulty> _difficulty;
  std::vector<Zone> _zones;
  int _misses = 0;
  Tween _sweep, _jolt;
  bool _isPlaying = false, _isActive = false;
};
