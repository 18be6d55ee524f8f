// An altar that takes an offering only while the hero is dripping wet, and then burns.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/tween/tween.hpp"
#include "game/player/interaction/interactable.hpp"

class HewnCaveLustration;

class HewnCaveLustralAltar : public SingleInteractable {
 public:
  void Bind(HewnCaveLustration& rite, int index, bool isLit);
  void Show(bool isLit);
  void Kindle();  // lights it with an animation

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Lustration Offer"}; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;
  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _lit;
  Ref<Transform> _flame;
  Ptr<Template> _steam;

  Ref<HewnCaveLustration> _rite;
  int _index = -1;
  Tween _growth;
};
