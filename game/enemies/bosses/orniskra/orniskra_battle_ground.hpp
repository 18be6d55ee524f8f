// Marks the colliders on which the Orniskra lands.
#pragma once
#include "engine/scene/component.hpp"

class OrniskraBattleGround : public Component {};
