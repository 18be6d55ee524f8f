// A lever, hidden beside the wall of a secret room. It sinks that wall into the floor.
#pragma once
#include "game/player/interaction/interactable.hpp"

class DungeonSecretRoom;
class Player;

class DungeonSecretLever : public SingleInteractable {
 public:
  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Secret Lever"}; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;
  void Describe(Fields& f) override;

 private:
  Task<> Press(Ref<Player> hero);

  Ref<DungeonSecretRoom> _room;
  bool _isPressed = false;
};
