// The rules of a run that need no scene: which wave comes next, and how many enemies it has.
#pragma once
#include <optional>

#include "engine/core/core.hpp"

struct ArenaWaveSettings;

namespace ArenaWavePlan {
inline constexpr int MaxTrialEnemies = 10;

enum class Kind : uint8_t { Initial, Loop, Trial };

struct Step {
  int Number = 0;  // in the run, from 1 and over all kinds
  ArenaWavePlan::Kind Kind = Kind::Initial;
  int Index = 0;  // among the waves of its kind
  bool NextIsTrial = false;

  bool IsTrial() const { return Kind == Kind::Trial; }
  bool operator==(const Step&) const = default;
};

// The initial waves, a trial, and then the loop waves in turn and without end. After the k-th trial come
// `wavesUntilTrial` + k of them before the next one.
class Steps {
 public:
  Steps(int initialWaves, int loopWaves, int trialWaves, int wavesUntilTrial);
  std::optional<Step> Next();  // none only if there are no loop waves

 private:
  std::optional<Step> Sequence();  // doesn't look ahead
  bool IsTrialDue() const;

  int _initialWaves, _loopWaves, _trialWaves, _wavesUntilTrial;
  int _number = 0, _trials = 0, _loops = 0, _sinceTrial = 0;
  std::optional<Step> _ahead;
};

// A step that fails is logged, and after `afterFailure` the next one is played. A cancelled one ends the whole.
Task<> Play(Steps steps, Callback<Task<>(Step)> play, Callback<bool()> keepPlaying,
            Callback<Task<>()> afterFailure = nullptr);

int Total(const ArenaWaveSettings& wave);
int TrialTotalCount(int totalCount, int trialsBefore);
}  // namespace ArenaWavePlan
