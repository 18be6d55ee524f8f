// Marks the template of a beast den: its enemies are those of the stage's DenEnemyGroup, if the stage has one. The
// block's metadata records the mark, too.
#pragma once
#include "engine/scene/component.hpp"

class DungeonBeastDen : public Component {};
