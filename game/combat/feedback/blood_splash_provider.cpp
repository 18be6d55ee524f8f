/*
 * Registers the component that holds a character's blood template.
 */
#include "game/combat/feedback/blood_splash_provider.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(BloodSplashProvider);
