/*
 * Rolls how a secret room opens, and works out the wall's slide and its sound from the time alone.
 */
#include "game/dungeons/logic/rooms/secret_room.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"

SecretOpening SecretRoomPlan::Roll(const Guid& blockGuid, std::string_view key) {
  return DungeonRolls::Unit(blockGuid, key, "secret-room") < 0.5 ? SecretOpening::BreakableWall
                                                                 : SecretOpening::HiddenLever;
}

// The minimum of 0.01 keeps Progress from dividing by 0. The fade is clamped to the corrected
// _seconds, so that member must stay declared before _fadeSeconds.
SecretWallSlide::SecretWallSlide(float depth, float seconds, float fadeSeconds)
    : _depth(std::max(depth, 0.0f)),
      _seconds(std::max(seconds, 0.01f)),
      _fadeSeconds(std::clamp(fadeSeconds, 0.0f, _seconds)) {}

float SecretWallSlide::Progress(float time) const { return std::clamp(time / _seconds, 0.0f, 1.0f); }

float SecretWallSlide::Volume(float time) const {
  if (time < 0 || time >= _seconds) return 0;
  float left = _seconds - time;
  // Of 4 seconds with a fade of 1, the volume is 1 up to second 3 and 0.5 at 3.5.
  return _fadeSeconds <= 0 || left >= _fadeSeconds ? 1 : left / _fadeSeconds;
}
