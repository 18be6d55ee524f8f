// The rules of a run that need no scene: which wave comes next, and how many enemies it has.
#pragma once
#include <optional>

#include "engine/core/core.hpp"

struct ArenaWaveSettings;

namespace ArenaWavePlan {
inline constexpr int MaxTrialEnemies = 10;

enum class Kind : uint8_t { Initial, Loop, Trial };

struct Step {
  int Number = 0;  // counted from 1 over all waves of the run
  ArenaWavePlan::Kind Kind = Kind::Initial;
  int Index = 0;  // among the waves of its kind
  bool NextIsTrial = false;

  bool IsTrial() const { return Kind == Kind::Trial; }
  bool operator==(const Step&) const = default;
};

// The order of the waves: the initial ones, a trial, and then the loop waves over and over. After the k-th trial,
// `wavesUntilTrial` + k loop waves come before the next trial.
class Steps {
 public:
  Steps(int initialWaves, int loopWaves, int trialWaves, int wavesUntilTrial);
  std::optional<Step> Next();  // nullopt only if there are no loop waves

 private:
  std::optional<Step> Sequence();  // doesn't set NextIsTrial
  bool IsTrialDue() const;

  int _initialWaves, _loopWaves, _trialWaves, _wavesUntilTrial;
  int _number = 0, _trials = 0, _loops = 0, _sinceTrial = 0;
  std::optional<Step> _ahead;
};

// Plays one step after the other while `keepPlaying` returns true. If a step fails, the error is logged, and the next
// step follows after `afterFailure`. A cancelled step ends the run.
Task<> Play(Steps steps, Callback<Task<>(Step)> play, Callback<bool()> keepPlaying,
            Callback<Task<>()> afterFailure = nullptr);

int Total(const ArenaWaveSettings& wave);
int TrialTotalCount(int totalCount, int trialsBefore);
}  // namespace ArenaWavePlan
