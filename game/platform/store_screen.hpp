// Tells the player if the store can't show its own screens: they belong to the store's app, which only phones have.
#pragma once
#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

inline void TellIfStoreHasNoScreen() {
  if (!Facade::Host->Device.IsPhone()) TellHero("store-has-no-screen");
}
