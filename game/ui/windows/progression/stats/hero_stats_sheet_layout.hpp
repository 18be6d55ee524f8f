// Scales the sheet of all stats to fit its room, and shows arrows that scroll it.
#pragma once
#include <span>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "engine/ui/layout_size.hpp"

class MoveAnimation;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiGroup;
class UiMask;
class UiRect;
class UiScroll;

// The right stick scrolls it as it does every list (engine/ui/stick_scrolling.hpp).
class HeroStatsSheetLayout : public Component, public IResized {
 public:
  void ScrollToTop();
  void SetLitRows(std::span<const Ref<UiRect>> rows, Color color);

  void OnCreated() override;
  void OnEnabled() override { _isDirty = true; }
  void OnDisabled() override;
  void OnResized() override { _isDirty = true; }
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  // Shown while the sheet can be scrolled in its direction. If lit rows are hidden there, it shows their number.
  class ScrollArrow {
   public:
    Ref<UiButton> Button;
    void Set(HeroStatsSheetLayout& owner, bool isShown, int litCount);
    void Hide();
    void Describe(Fields& f);

   private:
    void Fade(HeroStatsSheetLayout& owner);
    void Pulse(HeroStatsSheetLayout& owner);

    Ref<UiGroup> _group;
    Ref<UiGraphic> _badge, _icon;
    Ref<UILocalizedLabel> _countLabel;
    bool _isShown = false, _isPulsing = false;
    int _count = 0;
    Tween _fade, _pulse;
  };
  enum class Direction { Up = 1, Down = -1 };
  struct HiddenRows {
    int Count = 0;
    float Nearest = 0;  // how far to scroll until the nearest is fully visible
  };

  void Fit();
  void UpdateArrows();
  HiddenRows HiddenLitRows(Direction direction) const;
  void ScrollToLitRow(Direction direction);
  void StopScrolling();
  float Offset() const;  // 0 at the top
  float Range() const;

  std::vector<Ref<UiRect>> _leftBlock;
  Ref<UiRect> _dim, _panel, _content;
  Ref<MoveAnimation> _panelMove;
  Ref<UiScroll> _columns;
  Ref<UiMask> _columnsMask;
  float _gap = 24, _paddingLeft = 20, _paddingRight = 12, _paddingTop = 118, _paddingBottom = 16, _maxScale = 1.3f;
  ScrollArrow _up, _down;
  Color _arrowColor = Color::White, _badgeColor{0.27f, 0.22f, 0.29f, 1}, _badgeInk{0.12f, 0.10f, 0.14f, 1};
  float _arrowFade = 0.15f, _arrowPulse = 1.12f, _arrowPulseDuration = 0.45f, _arrowScrollDuration = 0.25f;
  float _arrowRowMargin = 12, _arrowPage = 0.8f;

  std::vector<Ref<UiRect>> _litRows;
  Color _litColor = Color::White;
  Tween _scrollTween;
  bool _isDirty = false;
};
