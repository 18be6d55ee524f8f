// A stake whose rope holds a statue upright until the hero cuts it. The statue arms the stake and handles the cut.
#pragma once
#include "game/dungeons/echoes/echoes_winder.hpp"

class EchoesStake : public EchoesWinder {
 public:
  Event<EchoesStake&> CutBegins;

  bool CanInteract() const override { return Armed() && !IsWinding(); }
  LocString Name() const override { return {"Master", "Dungeon Topple Cut"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
};
