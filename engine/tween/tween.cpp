/*
 * Plays tweens step by step. A Tween is a handle that forwards to a shared TweenBody. Play puts
 * the body on one static list, and the step of its phase calls Advance, which turns passed time
 * into a place and shows it through Seek. Stop ends the playing and releases whoever waits on
 * Ended; after that a body can play again unless it was killed.
 */
#include "engine/tween/tween.hpp"

#include <algorithm>
#include <stdexcept>

#include "engine/core/start_up.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/tween/tweens.hpp"

namespace Detail {

struct TweenSystem {
  static std::vector<Rc<TweenBody>>& All() {  // all playing tweens, in the order in which they were started
    static auto& all = *new std::vector<Rc<TweenBody>>;
    return all;
  }
  template <Phase phase> static void Step() {
    // The count is taken first, so tweens started during the step wait for the next one. The
    // copied Rc stays valid when the list grows.
    for (size_t i = 0, count = All().size(); i < count; ++i) {
      Rc<TweenBody> tween = All()[i];
      if (tween->Phase == phase && tween->Playing()) tween->Advance();
    }
    // Removal waits until here, as the indices must hold during the loop. Clearing _listed lets
    // Play list the tween again.
    std::erase_if(All(), [](auto& tween) { return !(tween->_listed = tween->Playing()); });
  }
  template <class F> static void OnAll(const Entity* target, F act) {
    for (size_t i = 0; i < All().size(); ++i)
      if (Rc<TweenBody> tween = All()[i]; tween->Playing() && tween->Target.Get() == target) act(*tween);
  }
  FrameSystem Frames{Phase::Tweens, 0, &Step<Phase::Tweens>};
  FrameSystem FixedSteps{Phase::FixedStep, 10, &Step<Phase::FixedStep>};
  FrameSystem LateFrames{Phase::LateUpdate, 10, &Step<Phase::LateUpdate>};
};
static const TweenSystem systems;
START_UP(ResetStatics, [] {
  for (auto& tween : std::exchange(TweenSystem::All(), {})) tween->Kill();
});

TweenBody::TweenBody(const Entity* owner, double length) : Owner(owner), Target(owner), Length(length) {
  if (!(length >= 0)) throw std::invalid_argument("a tween of negative length");
}

void TweenBody::Seek(double time) {
  if (!Owner) return;
  if (!std::exchange(_begun, true)) Begin();
  // At the very end the run stays the last one, so that its end is shown. With Length 2 and 3
  // runs, time 6 gives run 2, place 2. With Yoyo, time 2.5 gives run 1, place 0.5, shown as 1.5.
  int run = Length > 0 ? int(std::clamp(time / Length, 0., Runs - 1.)) : 0;
  double place = std::clamp(time - run * Length, 0., Length);
  Show(run, Yoyo && run % 2 ? Length - place : place);
  _time = time;
}

void TweenBody::Advance() {
  if (!Owner || (Tie.Id() && !Tie)) {
    Kill();
    return;
  }
  double passed = Phase == Phase::FixedStep ? Time::FixedStep : _playedIn == Time::Frame() ? 0 : Time::Delta(Clock);
  constexpr double little = 1e-9;  // rounding error of summed frame times
  DelayLeft -= passed;
  if (DelayLeft > little) return;
  // Only time beyond the delay counts: with 0.01 left and 0.016 passed, the tween moves by 0.006.
  passed = std::min(passed, std::max(0., -DelayLeft));
  DelayLeft = 0;

  if (passed == 0 && _begun && Length > 0) return;
  const int direction = _direction;
  double time = std::clamp(_time + direction * passed, 0., Total());
  if (std::abs(time - Total()) < little) time = Total();
  if (!Guarded(Owner, [&] { Seek(time); })) {
    Kill();
    return;
  }
  // Code run by Seek may have turned, stopped or moved the tween; then this end no longer counts.
  // Arriving at 0 backwards does not raise Finished.
  if (_direction == direction && _time == time && time == (direction > 0 ? Total() : 0)) Stop(direction > 0);
}

void TweenBody::Play(int direction) {
  if (_killed) return;
  _direction = direction;
  _playedIn = Time::Frame();
  if (!std::exchange(_listed, true)) TweenSystem::All().emplace_back(this);
}
// Clears the state before calling out, since a listener may call Play or Ended, which then needs a
// new _end.
void TweenBody::Stop(bool finished) {
  _direction = 0;
  auto end = std::exchange(_end, {});
  if (finished) Finished.RaiseGuarded();
  if (end) end->TrySet();
}
void TweenBody::Rewind() {
  if (_killed) return;
  bool shown = Guarded(Owner, [&] { Seek(0); });
  DelayLeft = Delay;
  if (shown)
    Stop(false);
  else
    Kill();
}
// An endless tween has no last value, so it stops where it is, without raising Finished.
void TweenBody::Complete() {
  if (_killed || (!Playing() && _begun && _time == Total())) return;
  bool arrives = !Endless() && Guarded(Owner, [&] { Seek(Total()); });
  Stop(arrives);
}
void TweenBody::Kill() {
  _killed = true;
  Stop(false);
}
Task<> TweenBody::Ended() {
  if (!_end) _end.emplace(nullptr);
  // Fetched before Stop, which empties _end and ends the wait at once for a tween at rest.
  Task<> end = _end->Task();
  if (!Playing()) Stop(false);
  return end;
}

}  // namespace Detail

const Tween& Tween::Ease(::Ease ease, float overshoot) const {
  return Ease([=](float t) { return Eased(ease, t, overshoot); });
}
const Tween& Tween::Ease(std::function<float(float)> curve) const {
  _body->Curve = std::move(curve);
  return *this;
}
const Tween& Tween::Delay(double seconds) const {
  _body->Delay = _body->DelayLeft = seconds;
  return *this;
}
const Tween& Tween::Repeat(int runs) const {
  _body->Runs = runs;
  return *this;
}
// Each way counts as a run, so 2 goes there and back once.
const Tween& Tween::Yoyo(int runs) const {
  _body->Yoyo = true;
  return Repeat(runs);
}
const Tween& Tween::On(Clock clock) const {
  _body->Clock = clock;
  return *this;
}
const Tween& Tween::In(Phase phase) const {
  _body->Phase = phase;
  return *this;
}
const Tween& Tween::TieTo(const Entity* other) const {
  _body->Tie = other;
  return *this;
}
// Changes which KillAll and CompleteAll reach the tween; its life still depends on the owner.
const Tween& Tween::Of(const Entity* target) const {
  _body->Target = target;
  return *this;
}
Event<>& Tween::Finished() const { return _body->Finished; }

bool Tween::Playing() const { return _body && _body->Playing(); }
void Tween::Kill() const {
  // The copy keeps the body alive if code resumed by its end drops this handle.
  if (auto body = _body) body->Kill();
}
void Tween::Complete() const {
  if (auto body = _body) body->Complete();
}
const Tween& Tween::Rewind() const {
  _body->Rewind();
  return *this;
}
const Tween& Tween::Play() const {
  _body->Play(1);
  return *this;
}
const Tween& Tween::PlayBackwards() const {
  _body->Play(-1);
  return *this;
}
Task<> Tween::Done(CancelToken token) const {
  if (!_body) return WhenAll({});
  return token ? OrCancelled(_body->Ended(), token) : _body->Ended();
}

void Tweens::KillAll(const Entity* target) {
  Detail::TweenSystem::OnAll(target, [](auto& tween) { tween.Kill(); });
}
void Tweens::CompleteAll(const Entity* target) {
  Detail::TweenSystem::OnAll(target, [](auto& tween) { tween.Complete(); });
}
