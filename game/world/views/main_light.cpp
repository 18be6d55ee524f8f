#include "game/world/views/main_light.hpp"

#include "engine/data/types.hpp"
#include "game/app/facade.hpp"

REGISTER_TYPE(MainLight);

void MainLight::OnCreated() { Facade::MainLight = this; }
