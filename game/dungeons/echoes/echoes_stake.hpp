// Holds a statue upright by a rope, which the hero cuts. Its statue arms it, and does the rest.
#pragma once
#include "game/dungeons/echoes/echoes_winder.hpp"

class EchoesStake : public EchoesWinder {
 public:
  Event<EchoesStake&> CutBegins;

  bool CanInteract() const override { return Armed() && !IsWinding(); }
  LocString Name() const override { return {"Master", "Dungeon Topple Cut"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
};
