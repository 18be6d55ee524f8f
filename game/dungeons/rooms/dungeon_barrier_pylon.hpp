// One of the pylons of a barrier. Its light shrinks while the hero holds it.
#pragma once
#include "game/player/interaction/interactable.hpp"

class DungeonBarrierPuzzle;

class DungeonBarrierPylon : public SingleInteractable {
 public:
  void Bind(DungeonBarrierPuzzle& puzzle, int index, bool isOff);
  void Show(bool isOff);
  void ShowProgress(float progress);  // from 0 to 1

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Barrier Switch Off"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _orb;
  Ref<SceneObject> _lit, _dark;
  float _heldScale = 0.3f;  // of the orb, when the pylon goes out

  Ref<DungeonBarrierPuzzle> _puzzle;
  int _index = -1;
  Vec3 _orbScale;
};
