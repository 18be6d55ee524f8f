// An entry of a person's list that does its own work.
#pragma once
#include "game/player/interaction/interactable.hpp"

class IAdditionalInteraction : public IInteraction {
 public:
  virtual void Interact(PlayerInteractor& interactor) = 0;
};
