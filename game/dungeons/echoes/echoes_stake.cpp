#include "game/dungeons/echoes/echoes_stake.hpp"

REGISTER_TYPE(EchoesStake);

void EchoesStake::Interact(IInteraction&, PlayerInteractor&) {
  if (CanInteract()) CutBegins.RaiseLogged(*this);
}
