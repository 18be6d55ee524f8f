// Sounds aren't needed to play, so their loading waits at the gate, if the game has one.
#pragma once
#include "game/services/facade.hpp"
#include "game/services/resource_loading_access.hpp"

inline Task<> WhenOptionalLoadsMayBegin() {
  if (auto gate = Facade::ResourceLoadingAccessProvider) co_await gate->WaitWhenCanLoadAsync();
}
