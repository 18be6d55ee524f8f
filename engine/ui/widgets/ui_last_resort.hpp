// Marks the control on its object, such as the cross that closes a window: going up or down, the focus reaches it only
// if there is no other control in that direction.
#pragma once
#include "engine/scene/component.hpp"

class UiLastResort : public Component {};
