// An entry in a person's list of interactions that carries out its interaction itself.
#pragma once
#include "game/player/interaction/interactable.hpp"

class IAdditionalInteraction : public IInteraction {
 public:
  virtual void Interact(PlayerInteractor& interactor) = 0;
};
