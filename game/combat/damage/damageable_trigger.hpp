// Lets blades strike a trigger collider. Without this component they pass through it.
#pragma once
#include "engine/scene/component.hpp"

class DamageableTrigger : public Component {};
