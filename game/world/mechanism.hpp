// The base of things that the hero can use again and again. They can't be used while a use lasts, nor until their
// CoolDown is over, if they have one.
#pragma once
#include "game/player/interaction/interactable.hpp"

class Player;

class Mechanism : public SingleInteractable {
 public:
  bool CanInteract() const override { return _canInteract; }
  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void Interact(IInteraction&, PlayerInteractor& interactor) final;

 protected:
  struct CoolDown {  // in seconds of game time
    double FromStart = 0, FromEnd = 0;
  };
  Mechanism() = default;
  explicit Mechanism(CoolDown coolDown) : _coolDown(coolDown) {}

  virtual Task<> Use(Ref<Player> hero) = 0;  // exceptions are logged, and the thing can be used again

 private:
  Task<> Run(Ref<Player> hero);

  CoolDown _coolDown;
  bool _canInteract = true;
};
