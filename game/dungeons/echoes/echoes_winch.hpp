// A winch that the hero winds. What that does, and whether it is a real one, its owner knows.
#pragma once
#include "game/dungeons/echoes/echoes_winder.hpp"

class EchoesWinch : public EchoesWinder {
 public:
  Event<EchoesWinch&> Pressed;

  void ShowReal(bool real);  // its rope is taut, and not cut
  void ShowLocked(bool locked);

  bool CanInteract() const override { return Armed() && !IsWinding(); }
  LocString Name() const override { return {"Master", "Dungeon Winch Wind"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;

  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _ropeTaut, _ropeCut, _locked;
};
