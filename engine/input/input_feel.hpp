// How input feels, in one place.
#pragma once

namespace InputFeel {
inline constexpr float PressPoint = 0.5f, ReleasePoint = 0.375f;  // different, so that a trembling trigger counts once
inline constexpr float DeadZone = 0.125f, StickFull = 0.925f;     // of sticks: less counts as 0, more as 1
inline constexpr float DragThreshold = 10;                        // pixels that the mouse moves before it drags
inline constexpr float RepeatDelay = 0.5f, RepeatEvery = 0.1f;    // seconds, of a direction or key that is held
inline constexpr float WheelNotch = 3;           // value of MouseControl::Scroll for one notch of the wheel
inline constexpr float StickScrollSpeed = 1200;  // units a second, for a view that a stick scrolls
}  // namespace InputFeel
