// Marks the body on which tools bake clips. It does nothing in the game, which must still be able to load it.
#include "engine/scene/component.hpp"

class HumanoidAnimationIkBaker : public Component {};
REGISTER_TYPE(HumanoidAnimationIkBaker);
