// Values that move on their own. Tweens::… makes them; this is what can be done with one.
#pragma once
#include "engine/tween/ease.hpp"
#include "engine/tween/tween_body.hpp"

// A handle. A tween plays from the next Tweens phase on, whether its handle is kept or not, and ends with its owner,
// whose functions it calls. A kept one can be played again.
class Tween {
 public:
  static constexpr int Forever = Detail::TweenBody::Forever;

  Tween() = default;  // none: it doesn't play, and may be killed, completed and awaited
  explicit Tween(Rc<Detail::TweenBody> body) : _body(std::move(body)) {}

  // Options, set where it is made: `_turn = Tweens::Turn(Tf(), {0, 90, 0}, 0.5).Ease(Ease::OutBack).Delay(1);`
  const Tween& Ease(::Ease ease, float overshoot = 1.70158f) const;  // else OutQuad; a sequence keeps its speed
  const Tween& Ease(std::function<float(float)> curve) const;
  const Tween& Delay(double seconds) const;
  const Tween& Repeat(int runs = Forever) const;
  const Tween& Yoyo(int runs = Forever) const;  // every other run goes back
  const Tween& On(Clock clock) const;
  const Tween& In(Phase phase) const;             // Tweens, FixedStep or LateUpdate
  const Tween& TieTo(const Entity* other) const;  // ends with this one too
  const Tween& Of(const Entity* target) const;    // for Tweens::KillAll; else that is the owner
  template <class... F>
  const Tween& OnDone(F&&... handler) const {  // at its end, also by Complete, not if it is killed
    Finished().Add(std::forward<F>(handler)...);
    return *this;
  }

  bool Playing() const;
  void Kill() const;            // for good; the value stays where it is
  void Complete() const;        // jumps to the end; one that has none stops where it is
  const Tween& Rewind() const;  // shows the start and waits there, with its delay, until it is played
  const Tween& Play() const;
  const Tween& PlayBackwards() const;

  // Until it stops playing: at either end, or killed. `co_await tween` is the same.
  Task<> Done(CancelToken token = {}) const;
  Task<> operator co_await() const { return Done(); }
  friend bool operator==(const Tween&, const Tween&) = default;

 protected:
  friend class Sequence;
  Event<>& Finished() const;
  Rc<Detail::TweenBody> _body;
};
