// Marks a trigger collider as a body that blades strike and the hero aims at; other triggers are air to both.
#pragma once
#include "engine/scene/component.hpp"

class DamageableTrigger : public Component {};
