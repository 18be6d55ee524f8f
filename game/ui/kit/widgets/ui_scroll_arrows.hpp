// Two buttons that scroll a view horizontally by pages. The view's edges fade where there is more content.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class UiButton;
class UiMask;
class UiScroll;

class UIScrollArrows : public Component {
 public:
  float Overflow() const;
  void ScrollBy(int direction);  // -1 or 1

  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiScroll> _scroll;
  Ref<UiMask> _mask;
  Ref<UiButton> _previous, _next;
  int _fadeWidth = 90;
  float _page = 0.8f;  // as a share of the visible width
  float _scrollDuration = 0.3f;

  std::optional<bool> _canScrollBack, _canScrollForward;
  Tween _tween;
};
