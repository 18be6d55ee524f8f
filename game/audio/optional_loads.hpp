// The game can be played without sounds: loading them can wait until Facade::ResourceLoadingAccessProvider allows it.
#pragma once
#include "game/services/facade.hpp"
#include "game/services/resource_loading_access.hpp"

inline Task<> WhenOptionalLoadsMayBegin() {
  if (auto gate = Facade::ResourceLoadingAccessProvider) co_await gate->WaitWhenCanLoadAsync();
}
