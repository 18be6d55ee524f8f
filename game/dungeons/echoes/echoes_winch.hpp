// A winch that the hero winds. Its owner decides what winding does, and whether the winch is real or has a cut rope.
#pragma once
#include "game/dungeons/echoes/echoes_winder.hpp"

class EchoesWinch : public EchoesWinder {
 public:
  Event<EchoesWinch&> Pressed;

  void ShowReal(bool real);  // with a taut rope if real, otherwise with a cut one
  void ShowLocked(bool locked);

  bool CanInteract() const override { return Armed() && !IsWinding(); }
  LocString Name() const override { return {"Master", "Dungeon Winch Wind"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;

  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _ropeTaut, _ropeCut, _locked;
};
