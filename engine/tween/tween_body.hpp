// The implementation of a Tween: one or more runs of equal length.
#pragma once
#include <functional>
#include <optional>

#include "engine/core/core.hpp"

namespace Detail {

class TweenBody : public Counted {
 public:
  static constexpr int Forever = 1 << 30;  // value of Runs for an endless tween

  TweenBody(const Entity* owner, double length);
  virtual ~TweenBody() = default;

  Ref<const Entity> Owner, Tie, Target;
  std::function<float(float)> Curve;
  Event<> Finished;
  double Length;  // of one run, in seconds
  double Delay = 0, DelayLeft = 0;
  int Runs = 1;
  bool Yoyo = false;
  ::Clock Clock = Clock::Scaled;
  ::Phase Phase = Phase::Tweens;

  bool Playing() const { return _direction != 0; }
  bool Endless() const { return Runs >= Forever; }
  double Total() const { return Length * Runs; }  // without the delay
  void Seek(double time);                         // sets the value for this time
  void Play(int direction);
  void Rewind();
  void Complete();
  void Kill();
  void Adopt() { _direction = 0; }  // a sequence moves it from now on
  Task<> Ended();

 protected:
  virtual void Begin() {}  // once, before the first Show
  // Sets the value for a place within a run, from 0 to Length. In a run that goes back, the place falls.
  virtual void Show(int /*run*/, double /*place*/) {}

 private:
  friend struct TweenSystem;
  void Advance();
  void Stop(bool finished);

  double _time = 0;
  int _direction = 0;  // 1 forwards, -1 backwards, 0 standing
  bool _begun = false, _killed = false, _listed = false;
  uint64_t _playedIn = 0;
  std::optional<CompletionSource<>> _end;
};

}  // namespace Detail
