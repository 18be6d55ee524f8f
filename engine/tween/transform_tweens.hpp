// Tweens that move, turn and scale objects. They end with their object, and Tweens::KillAll(&transform) ends them.
#pragma once
#include "engine/scene/transform.hpp"
#include "engine/tween/tweens.hpp"

namespace Tweens {

Tween Move(Transform& what, Vec3 to, double seconds);
Tween MoveLocal(Transform& what, Vec3 to, double seconds);
Tween Turn(Transform& what, Quat to, double seconds);
Tween TurnLocal(Transform& what, Quat to, double seconds);
Tween TurnBy(Transform& what, Vec3 degrees, double seconds);  // about its own axes; more than 360 is possible
Tween Scale(Transform& what, Vec3 to, double seconds);

Tween Jump(Transform& what, Vec3 to, float height, int hops, double seconds);
Tween Follow(Transform& what, std::vector<Vec3> points, double seconds);  // a smooth path from where it stands now

Tween PunchTurn(Transform& what, Vec3 degrees, double seconds, int swings = 10, float elasticity = 1);
Tween PunchScale(Transform& what, Vec3 by, double seconds, int swings = 10, float elasticity = 1);
Tween ShakePosition(Transform& what, Vec3 strength, double seconds, Tremor tremor = {});
Tween ShakeRotation(Transform& what, Vec3 degrees, double seconds, Tremor tremor = {});

}  // namespace Tweens
