// How input feels, in one place.
#pragma once

namespace InputFeel {
inline constexpr float PressPoint = 0.5f, ReleasePoint = 0.375f;  // apart, so that a trembling trigger presses once
inline constexpr float DeadZone = 0.125f, StickFull = 0.925f;     // of sticks: less counts as nothing, more as all
inline constexpr float DragThreshold = 10;                        // pixels a pointer moves before it drags
inline constexpr float RepeatDelay = 0.5f, RepeatEvery = 0.1f;    // seconds, of a direction or key that is held
inline constexpr float WheelNotch = 3;                            // what one notch of the wheel scrolls
inline constexpr float StickScrollSpeed = 1200;                   // units a second, of a view that a stick moves
}  // namespace InputFeel
