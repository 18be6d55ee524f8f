#include "game/combat/over_time/tick_timer.hpp"

#include "engine/scene/scene.hpp"

namespace {
constexpr double Slack = 1e-6;  // so that sixty sixtieths make a second despite rounding
}

// Advances all started timers, in the order in which they were started.
class TickTimer::TickEffectsHolder : public Component {
 public:
  static TickEffectsHolder& Current() {
    static Ref<TickEffectsHolder> holder;
    if (!holder) holder = &Scenes::Active().Create("TickEffectsHolder").Add<TickEffectsHolder>();
    return *holder;
  }

  void OnFrame() override {
    for (size_t i = 0; i < Effects.size(); ++i) {
      const bool isLast = i + 1 == Effects.size();  // timers that the last one starts wait for the next frame
      TickTimer& timer = *Effects[i];
      if (timer._isAlive)
        Guarded([&] { timer.Advance(Time::Delta(timer.UseUnscaledTime ? Clock::Unscaled : Clock::Scaled)); });
      if (isLast) break;
    }
    std::erase_if(Effects, [](const Ptr<TickTimer>& timer) { return !timer->_isAlive; });
  }

  std::vector<Ptr<TickTimer>> Effects;
};

Ptr<TickTimer> TickTimer::StartNew(float duration, float tickRate, bool isLooped, Callback<float()> timeScaler,
                                   Callback<void(TickArgs)> onTick, Callback<void()> onCompleted) {
  auto timer = Make<TickTimer>(duration, tickRate, std::move(timeScaler));
  if (onTick) timer->Tick.Add(std::move(onTick));
  if (onCompleted) timer->Ends.Add(std::move(onCompleted));
  timer->IsLooped = isLooped;
  timer->Start();
  return timer;
}

Ptr<TickTimer> TickTimer::CallDelayed(float delay, Callback<void()> action) {
  return StartNew(delay, 0, false, nullptr, nullptr, std::move(action));
}

void TickTimer::Start() {
  _isAlive = true;
  TickEffectsHolder::Current().Effects.emplace_back(this);
}

void TickTimer::Stop() {
  if (!std::exchange(_isAlive, false)) return;
  Canceled.Raise();
  Stopped.Raise();
}

void TickTimer::Advance(double seconds) {
  if (ElapsedDuration <= 0) FirstTick.Raise();
  if (_timeScaler) seconds *= _timeScaler();
  _tickTimer += seconds;
  ElapsedDuration += seconds;

  const int ticks = TickRate > 0 ? ToWhole((_tickTimer + Slack) / TickRate) : 1;
  _tickTimer -= ticks * double(TickRate);
  for (int i = 0; i < ticks && _isAlive; ++i) Tick.Raise({++_tickNumber, TickRate});

  if (!_isAlive || ElapsedDuration + Slack < Duration) return;  // a tick may have stopped or prolonged it
  _isAlive = IsLooped;
  const bool goesOn = _isAlive;
  Ends.Raise();
  if (_isAlive)
    ElapsedDuration = 0;
  else if (!goesOn)  // otherwise a handler has called Stop, which has raised it
    Stopped.Raise();
}
