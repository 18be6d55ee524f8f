#include "game/world/mechanism.hpp"

#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"

void Mechanism::Interact(IInteraction&, PlayerInteractor& interactor) { Run(&interactor.Player()).Detach(); }

Task<> Mechanism::Run(Ref<Player> hero) {
  const double earliest = Time::Now() + _coolDown.FromStart;
  _canInteract = false;
  try {
    co_await Use(hero).Quiet();
  } catch (const std::exception& error) {
    if (Alive() && hero) Log::Exception(error, this);
  }
  const double rest = std::max(earliest - Time::Now(), _coolDown.FromEnd);
  if (rest > 0) co_await Wait::Seconds(rest, this);
  _canInteract = true;
}
