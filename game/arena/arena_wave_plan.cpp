/*
 * Decides the order of the waves and plays them. Steps works out one step ahead, so that Next can
 * tell whether a trial follows. Play draws from its own copy of Steps until they run out,
 * keepPlaying refuses or a step is cancelled.
 */
#include "game/arena/arena_wave_plan.hpp"

#include "game/arena/arena_wave_settings.hpp"

namespace ArenaWavePlan {
Steps::Steps(int initialWaves, int loopWaves, int trialWaves, int wavesUntilTrial)
    : _initialWaves(initialWaves), _loopWaves(loopWaves), _trialWaves(trialWaves), _wavesUntilTrial(wavesUntilTrial) {
  _ahead = Sequence();
}

std::optional<Step> Steps::Next() {
  std::optional<Step> step = std::exchange(_ahead, Sequence());
  if (step) step->NextIsTrial = _ahead && _ahead->IsTrial();
  return step;
}

std::optional<Step> Steps::Sequence() {
  if (_number < _initialWaves) {
    const int index = _number++;
    return Step{_number, Kind::Initial, index};
  }
  if (IsTrialDue()) {
    _sinceTrial = 0;
    return Step{++_number, Kind::Trial, _trials++ % _trialWaves};
  }
  if (_loopWaves < 1) return std::nullopt;
  ++_sinceTrial;
  return Step{++_number, Kind::Loop, _loops++ % _loopWaves};
}

bool Steps::IsTrialDue() const {
  if (_trialWaves < 1) return false;
  // With 3 waves until a trial, the first comes right after the initial waves, the second after 4
  // loop waves, the third after 5.
  return _trials == 0 || _sinceTrial >= std::max<int64_t>(1, int64_t(_wavesUntilTrial) + _trials);
}

Task<> Play(Steps steps, Callback<Task<>(Step)> play, Callback<bool()> keepPlaying, Callback<Task<>()> afterFailure) {
  while (const std::optional<Step> step = steps.Next()) {
    if (!keepPlaying()) co_return;
    try {
      co_await play(*step);
      continue;
    } catch (const std::exception& error) { Log::Exception(error); }
    // A catch block can't contain co_await, so this wait stands after it; a successful step has
    // skipped it.
    if (afterFailure) co_await afterFailure();
  }
}

int Total(const ArenaWaveSettings& wave) {
  return wave.Type == ArenaWaveSettings::WaveType::All ? int(wave.EnemyPrefabs.size()) : wave.TotalCount;
}

int TrialTotalCount(int totalCount, int trialsBefore) {
  // 8 enemies after 3 earlier trials would make 11, and are cut to 10.
  return int(std::clamp<int64_t>(int64_t(totalCount) + trialsBefore, 1, MaxTrialEnemies));
}
}  // namespace ArenaWavePlan
