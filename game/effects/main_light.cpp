/*
 * Publishes the light through the Facade; the latest one created replaces any earlier one.
 */
#include "game/effects/main_light.hpp"

#include "engine/data/types.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MainLight);

void MainLight::OnCreated() { Facade::MainLight = this; }
