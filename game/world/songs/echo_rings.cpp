/*
 * Plays a pattern of rings as a detached task that emits them one by one, and picks patterns for
 * wrong songs.
 */
#include "game/world/songs/echo_rings.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(EchoRings);

float EchoRings::VisibleTime(int pattern) const {
  if (_patterns.empty()) return 0;
  const Pattern& shown = PatternAt(pattern);
  // The last ring starts after Count - 1 intervals: 3 rings, 0.22 s apart and living 1.1 s, take
  // 1.54 s.
  return shown.Lifetime + shown.Interval * float(shown.Count - 1);
}

int EchoRings::WrongPattern(int wrongSoundIndex, int patternCount) {
  // With 5 patterns, songs 0 to 3 get patterns 1 to 4, and song 4 gets 1 again.
  return patternCount > 1 ? wrongSoundIndex % (patternCount - 1) + 1 : MatchPattern;
}

void EchoRings::Play(Vec3 position, int pattern) {
  if (_patterns.empty() || !PatternAt(pattern).Particles) return;
  Emit(position + Vec3::Up * _groundOffset, PatternAt(pattern)).Detach();
}

// Takes the pattern by value, because the task outlives the call to Play.
Task<> EchoRings::Emit(Vec3 position, Pattern pattern) {
  for (int ring = 0; ring < pattern.Count; ++ring) {
    if (ring > 0) co_await Wait::Seconds(pattern.Interval, this);
    pattern.Particles->Emit(1, {.Position = position, .Size = Vec3::One * pattern.Size, .Lifetime = pattern.Lifetime});
  }
}

void EchoRings::Pattern::Describe(Fields& f) {
  f("particles", Particles);
  f("count", Count);
  f("interval", Interval);
  f("size", Size);
  f("lifetime", Lifetime);
}

void EchoRings::Describe(Fields& f) {
  f("groundOffset", _groundOffset);
  f("patterns", _patterns);
}
