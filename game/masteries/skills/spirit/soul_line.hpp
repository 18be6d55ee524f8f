// The line between the hero and a body that is bound to him.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/core/task.hpp"

class Component;
class LineRenderer;
class Player;
class Transform;

namespace SoulLine {
Task<Ref<LineRenderer>> SpawnUnder(Ref<Transform> parent);  // hidden; null if the parent is destroyed meanwhile
void Stretch(LineRenderer& line, const Component& from, const Player& hero);  // also shows the line
}  // namespace SoulLine
