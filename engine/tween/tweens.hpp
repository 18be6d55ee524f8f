// Creates tweens for any value. Each has an owner, the object whose functions it calls: when the owner is destroyed,
// the tween ends.
#pragma once
#include "engine/math/color.hpp"
#include "engine/math/quaternion.hpp"
#include "engine/tween/curves.hpp"
#include "engine/tween/tween.hpp"

namespace Detail {
// Calls set(shape(start, progress)), where `start` is what `get` returned when the tween began.
template <class Get, class Shape, class Set> class Movement final : public TweenBody {
 public:
  Movement(const Entity* owner, double seconds, Get get, Shape shape, Set set)
      : TweenBody(owner, seconds), _get(std::move(get)), _shape(std::move(shape)), _set(std::move(set)) {
    Curve = [](float t) { return Eased(Ease::OutQuad, t); };
  }

 private:
  void Begin() override { _start.emplace(_get()); }
  void Show(int, double place) override { _set(_shape(*_start, Curve(Length > 0 ? float(place / Length) : 1))); }

  Get _get;
  Shape _shape;
  Set _set;
  std::optional<std::invoke_result_t<Get&>> _start;
};
}  // namespace Detail

namespace Tweens {

// The general form: calls set(shape(start, progress)) with a progress from 0 to 1, or beyond that with a Back or
// Elastic ease. `start` is the value that `get` returns when the tween begins to move: after its delay, or when a
// sequence reaches it.
template <class Get, class Shape, class Set>
Tween Make(const Entity* owner, double seconds, Get get, Shape shape, Set set) {
  Rc<Detail::TweenBody> body = new Detail::Movement(owner, seconds, std::move(get), std::move(shape), std::move(set));
  return Tween(body).Play();
}

// `Tweens::Value(this, 0.f, 1.f, 2, [this](float alpha) { _group->SetAlpha(alpha); })`. Also for vectors, colours and
// rotations.
template <class V, class Set> Tween Value(const Entity* owner, V from, V to, double seconds, Set set) {
  auto between = [to](V start, float t) { return LerpUnclamped(start, to, t); };
  return Make(owner, seconds, [from] { return from; }, between, std::move(set));
}
template <class Get, class V, class Set> Tween To(const Entity* owner, Get get, V to, double seconds, Set set) {
  auto between = [to](V start, float t) { return LerpUnclamped(start, to, t); };
  return Make(owner, seconds, std::move(get), between, std::move(set));
}
template <class Get, class V, class Set> Tween By(const Entity* owner, Get get, V amount, double seconds, Set set) {
  auto further = [amount](V start, float t) { return start + amount * t; };
  return Make(owner, seconds, std::move(get), further, std::move(set));
}

// Swings out by `amount` and back, `swings` times, each time less far.
template <class Get, class V, class Set>
Tween Punch(const Entity* owner, Get get, V amount, double seconds, Set set, int swings = 10, float elasticity = 1) {
  auto swing = [=](V start, float t) { return start + amount * Punched(t, swings, elasticity); };
  return Make(owner, seconds, std::move(get), swing, std::move(set)).Ease(Ease::Linear);
}
template <class Get, class V, class Set>
Tween Shake(const Entity* owner, Get get, V strength, double seconds, Set set, Tremor tremor = {}) {
  auto shaken = [=](V start, float t) { return start + tremor.At(t, strength); };
  return Make(owner, seconds, std::move(get), shaken, std::move(set)).Ease(Ease::Linear);
}

template <class F> Tween After(const Entity* owner, double seconds, F act) {
  return Tween(new Detail::TweenBody(owner, seconds)).OnDone(owner, std::move(act)).Play();
}

void KillAll(const Entity* target);      // kills all playing tweens of this target, except parts of sequences
void CompleteAll(const Entity* target);  // lets the same tweens jump to their ends

}  // namespace Tweens

// A tween that plays others on one time line: `Sequence(this).Append(a).Join(b).Pause(1).Call([this] { … })`.
// Call Ease, Delay, Repeat and the other options of Tween after the last part was added. The clocks and phases of the
// parts are ignored.
class Sequence : public Tween {
 public:
  explicit Sequence(const Entity* owner);
  Sequence& Append(const Tween& part);              // after all others
  Sequence& Join(const Tween& part);                // starts together with the part that was added last
  Sequence& At(double seconds, const Tween& part);  // from the start of the sequence
  Sequence& Pause(double seconds);
  template <class F> Sequence& Call(F act) { return Append(Tweens::After(Owner(), 0, std::move(act))); }

 private:
  const Entity* Owner() const { return _body->Owner.Get(); }
};
