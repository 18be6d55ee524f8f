// A timer that ticks at a fixed period during its lifetime, for example for damage over time.
#pragma once
#include "engine/core/core.hpp"

// `Make<TickTimer>(3, 1)`, subscribe, `Start()`. A started timer runs even if no reference to it is kept. All running
// timers belong to one scene, usually the active one. When that scene is unloaded, they stop without raising an event,
// but `IsAlive` still returns true.
class TickTimer : public Shared {
 public:
  struct TickArgs {
    int TickNumber;        // from 1
    float ScaledTickRate;  // the timer's period
  };

  // `tickRate` is a period in seconds; 0 ticks once a frame. `timeScaler` is called in each frame.
  TickTimer(float duration, float tickRate, Callback<float()> timeScaler = nullptr)
      : Duration(duration), TickRate(tickRate), _timeScaler(std::move(timeScaler)) {}

  static Ptr<TickTimer> StartNew(float duration, float tickRate, bool isLooped = false,
                                 Callback<float()> timeScaler = nullptr, Callback<void(TickArgs)> onTick = nullptr,
                                 Callback<void()> onCompleted = nullptr);
  static Ptr<TickTimer> CallDelayed(float delay, Callback<void()> action);  // `CallDelayed(1, {this, [this] { … }})`
  static Ptr<TickTimer> BreakStack(Callback<void()> action) { return CallDelayed(0, std::move(action)); }

  Event<> FirstTick;  // in the first frame of each lifetime
  Event<TickArgs> Tick;
  Event<> Ends;      // the lifetime is over
  Event<> Canceled;  // by Stop
  Event<> Stopped;   // after Canceled, and after Ends unless the timer loops

  float Duration, TickRate;
  double ElapsedDuration = 0;
  bool UseUnscaledTime = false, IsLooped = false;

  float RemainingDuration() const { return float(Duration - ElapsedDuration); }
  void SetRemainingDuration(float seconds) { ElapsedDuration = Duration - seconds; }
  bool IsAlive() const { return _isAlive; }

  void Start();  // call it only once
  void Stop();

 private:
  class TickEffectsHolder;
  void Advance(double seconds);

  Callback<float()> _timeScaler;
  double _tickTimer = 0;
  int _tickNumber = 0;
  bool _isAlive = false;
};
