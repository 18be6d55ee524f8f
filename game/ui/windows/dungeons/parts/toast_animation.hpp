// How a short message comes and goes: it pops up, stays for a while and fades, even while the game is paused.
#pragma once
#include "engine/tween/tween.hpp"

class Transform;
class UiGroup;

struct ToastAnimation {
  double FadeInSeconds = 0.2, HoldSeconds = 2;

  Tween Play(const Entity& owner, UiGroup& group, Transform& popped) const;
};
