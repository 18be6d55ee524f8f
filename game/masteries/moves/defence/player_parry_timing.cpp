// Predicts when an enemy's blow or shot comes, from the events of the animation clip that the enemy plays.
#include "game/animation/character_animator.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"

namespace {
constexpr Name StrikeHitEvents[] = {"hit",     "Hit",         "hit-left",   "hit-right", "hit-l",
                                    "hit-r",   "unarmed-hit", "hit-1",      "hit-2-1",   "hit-2-2",
                                    "hit-2-3", "hit-cyclops", "hit-partial"};
constexpr Name ShotEvents[] = {"Shoot", "shoot"};
constexpr Name DrawState = "Draw", ReleaseState = "Release";

struct Awaited {
  bool Strike = false, Shot = false;
};

// An event whose function is "Ev" carries its name in Text, and other events are named by their
// function, so "hit" is recognised in either form.
Name NameOf(const AnimationEvent& event) { return event.Function == "Ev" ? event.Text : event.Function; }

const Animator* RunningAnimatorOf(const AI& enemy) {
  const Ref<CharacterAnimator> facade = enemy.Animator();
  return facade && facade->Animator().Running() ? &facade->Animator() : nullptr;
}

// Seconds of real time until the next awaited event in this state, or nullopt. For example, in a
// looping clip 2 s long at normalized time 1.25, the position is 0.25 * 2 = 0.5 s. With a total
// speed of 1.5, an event at 0.8 s is (0.8 - 0.5) / 1.5 = 0.2 s away.
std::optional<float> TimeInState(const StateInfo& state, std::span<const ClipUse> clips, float animatorSpeed,
                                 Awaited awaited) {
  if (awaited.Shot && state.ShortName == DrawState) return 0;
  // In a blend of clips only the heaviest is read, so events of the lighter ones are ignored.
  const auto heaviest = std::ranges::max_element(clips, {}, &ClipUse::Weight);
  const float speed = state.Speed * state.SpeedMultiplier * animatorSpeed;
  if (heaviest == clips.end() || !heaviest->Clip || heaviest->Weight <= 0 || speed <= 0) return std::nullopt;
  // A finished state that doesn't loop has no more events. Without this check Repeat would wrap
  // its time to the start and predict the same blow again.
  if (!state.Loops && state.NormalizedTime >= 1) return std::nullopt;

  // A clip with a shot event counts only as a shot, whatever other events it has.
  const AnimationClip& clip = *heaviest->Clip;
  const bool shoots = std::ranges::any_of(clip.Events, [](auto& event) { return Contains(ShotEvents, NameOf(event)); });
  if (shoots ? !awaited.Shot : !awaited.Strike) return std::nullopt;
  const std::span<const Name> moments = shoots ? std::span<const Name>(ShotEvents) : StrikeHitEvents;

  const float position = Repeat(state.NormalizedTime, 1) * clip.Length;
  // The first match in list order is returned, which is the soonest as long as the clip's events
  // are sorted by time. Events already passed are not predicted for the next loop until the
  // position wraps.
  for (const AnimationEvent& event : clip.Events)
    if (event.Time > position && Contains(moments, NameOf(event))) return (event.Time - position) / speed;
  return std::nullopt;
}

std::optional<float> TimeTo(const AI& enemy, Awaited awaited) {
  const Animator* animator = RunningAnimatorOf(enemy);
  if (!animator || animator->Speed <= 0) return std::nullopt;
  const auto time = TimeInState(animator->Current(0), animator->CurrentClips(0), animator->Speed, awaited);
  // The current state takes precedence, and the state being blended in is asked only if the
  // current one has nothing to offer.
  if (time || !animator->InTransition(0)) return time;
  return TimeInState(animator->Next(0), animator->NextClips(0), animator->Speed, awaited);
}
}  // namespace

std::optional<float> PlayerParry::TryGetTimeToHit(const AI& enemy) { return TimeTo(enemy, {.Strike = true}); }

std::optional<float> PlayerParry::TryGetTimeToShot(const AI& enemy) { return TimeTo(enemy, {.Shot = true}); }

std::optional<float> PlayerParry::TryGetTimeToStrikeOrShot(const AI& enemy) {
  return TimeTo(enemy, {.Strike = true, .Shot = true});
}

bool PlayerParry::IsStrikeEvent(Name event) { return Contains(StrikeHitEvents, event); }

bool PlayerParry::IsStriking(const AI& enemy) { return enemy.Health()->IsAlive() && TryGetTimeToHit(enemy); }

bool PlayerParry::IsDrawing(const AI& enemy) {
  const Animator* animator = RunningAnimatorOf(enemy);
  auto draws = [](const StateInfo& state) { return state.ShortName == DrawState || state.ShortName == ReleaseState; };
  return animator && (draws(animator->Current(0)) || draws(animator->Next(0)));
}
