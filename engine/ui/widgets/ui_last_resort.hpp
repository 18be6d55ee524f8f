// Beside a control to which up and down lead only where nothing else lies that way: a window's cross.
#pragma once
#include "engine/scene/component.hpp"

class UiLastResort : public Component {};
