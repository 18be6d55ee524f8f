/*
 * Compares the scroll position with both ends after each frame, and touches the buttons and the
 * mask only when one of the two answers changes. A click starts a tween of the position, which
 * runs from 0 to 1, so lengths are divided by the overflow first.
 */
#include "game/ui/kit/widgets/ui_scroll_arrows.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"

REGISTER_TYPE(UIScrollArrows);

static constexpr float NearEnd = 0.01f;

void UIScrollArrows::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Child);
  f("mask", _mask, Fill::Child);
  f("previous", _previous, Fill::Required);
  f("next", _next, Fill::Required);
  f("fadeWidth", _fadeWidth);
  f("page", _page);
  f("scrollDuration", _scrollDuration);
}

float UIScrollArrows::Overflow() const { return _scroll->Overflow().X; }

void UIScrollArrows::OnCreated() {
  _previous->Clicked.Add(this, [this] { ScrollBy(-1); });
  _next->Clicked.Add(this, [this] { ScrollBy(1); });
}

void UIScrollArrows::OnLateFrame() {
  const float position = _scroll->Position().X;
  const bool overflows = Overflow() > 1;
  const bool canBack = overflows && position > NearEnd, canForward = overflows && position < 1 - NearEnd;
  // Both are empty at first, so the first pass sets up the buttons and the mask in either case.
  if (_canScrollBack == canBack && _canScrollForward == canForward) return;
  _canScrollBack = canBack;
  _canScrollForward = canForward;
  _previous->Object().SetActive(canBack);
  _next->Object().SetActive(canForward);
  const float fade = float(_fadeWidth);
  _mask->SetSoftness({std::max(fade, 0.f), 0});
  _mask->SetInsets({canBack ? 0 : -fade, 0, canForward ? 0 : -fade, 0});  // an inset below 0 moves the fade out of view
}

void UIScrollArrows::ScrollBy(int direction) {
  if (Overflow() <= 0) return;
  const float from = _scroll->Position().X;
  // With a view 500 wide, an overflow of 1000 and a page of 0.8, a click moves the position by
  // 0.4. From 0.75 it stops at 1.
  const float target = Clamp01(from + _page * float(direction) * _scroll->Viewport().Length(Axis::X) / Overflow());
  // Otherwise, two tweens would set the position at once.
  _tween.Kill();
  _scroll->Stop();
  auto scroll = [this](float position) { _scroll->SetPosition(Axis::X, position); };
  _tween = Tweens::Value(this, from, target, _scrollDuration, scroll).Ease(Ease::OutCubic).On(Clock::Unscaled);
}
