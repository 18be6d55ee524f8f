// Tweens change a value over time. The functions in namespace Tweens create them; this class controls them.
#pragma once
#include "engine/tween/ease.hpp"
#include "engine/tween/tween_body.hpp"

// A handle to a tween. The tween starts in the next Tweens phase, whether its handle is kept or not. It ends when its
// owner, the object whose functions it calls, is destroyed. With a handle it can be played again.
class Tween {
 public:
  static constexpr int Forever = Detail::TweenBody::Forever;

  Tween() = default;  // an empty handle, for which Playing, Kill, Complete and Done may be called
  explicit Tween(Rc<Detail::TweenBody> body) : _body(std::move(body)) {}

  // Options, set at its creation: `_turn = Tweens::TurnBy(Tf(), {0, 90, 0}, 0.5).Ease(Ease::OutBack).Delay(1);`
  // The default ease is OutQuad; for sequences, punches and shakes it is Linear.
  const Tween& Ease(::Ease ease, float overshoot = 1.70158f) const;
  const Tween& Ease(std::function<float(float)> curve) const;
  const Tween& Delay(double seconds) const;
  const Tween& Repeat(int runs = Forever) const;
  const Tween& Yoyo(int runs = Forever) const;  // every other run goes back
  const Tween& On(Clock clock) const;
  const Tween& In(Phase phase) const;             // Tweens, FixedStep or LateUpdate
  const Tween& TieTo(const Entity* other) const;  // also ends when `other` is destroyed
  const Tween& Of(const Entity* target) const;    // Tweens::KillAll(target) ends it; default: the owner
  template <class... F>
  const Tween& OnDone(F&&... handler) const {  // called at the end, even by Complete, but not after Kill
    Finished().Add(std::forward<F>(handler)...);
    return *this;
  }

  bool Playing() const;
  void Kill() const;            // for good; the value stays where it is
  void Complete() const;        // jumps to the end; an endless one stops where it is
  const Tween& Rewind() const;  // goes back to the start and stops there; Play then begins with the delay again
  const Tween& Play() const;
  const Tween& PlayBackwards() const;

  // The task ends when the tween stops playing, at either end or because it is killed. `co_await tween` does the same.
  Task<> Done(CancelToken token = {}) const;
  Task<> operator co_await() const { return Done(); }
  friend bool operator==(const Tween&, const Tween&) = default;

 protected:
  friend class Sequence;
  Event<>& Finished() const;
  Rc<Detail::TweenBody> _body;
};
