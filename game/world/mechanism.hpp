// The base of things that the hero uses one time after the other: they offer nothing while a use lasts, and for a
// while after it.
#pragma once
#include "game/player/interaction/interactable.hpp"

class Player;

class Mechanism : public SingleInteractable {
 public:
  bool CanInteract() const override { return _canInteract; }
  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void Interact(IInteraction&, PlayerInteractor& interactor) final;

 protected:
  struct CoolDown {  // in seconds of the game
    double FromStart = 0, FromEnd = 0;
  };
  Mechanism() = default;
  explicit Mechanism(CoolDown coolDown) : _coolDown(coolDown) {}

  virtual Task<> Use(Ref<Player> hero) = 0;  // what it throws is logged, and the thing can be used again

 private:
  Task<> Run(Ref<Player> hero);

  CoolDown _coolDown;
  bool _canInteract = true;
};
