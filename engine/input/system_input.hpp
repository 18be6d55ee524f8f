// What the system reports of real devices. The only file, with its .cpp, that knows where that comes from.
#pragma once
#include "engine/math/vector.hpp"

union SDL_Event;

namespace SystemInput {
// By whoever owns the window: once it is there, for each event that he takes from the queue, and before it goes.
// `pixels` is what is drawn to, `points` the size that the system counts positions in.
void Start();
void Handle(const SDL_Event& event, Vec2 pixels, Vec2 points);
void Stop();

void SetTyping(bool on);  // characters are reported, with the system's keyboard on the screen where there is one
}  // namespace SystemInput
