// A post with a rope that the hero pulls by hand or with a blow, for example to drop a heavy load. Some loads can be
// wound up again.
#pragma once
#include "game/dungeons/echoes/echoes_winder.hpp"

class Health;

class EchoesRopePost : public EchoesWinder {
 public:
  bool Windable() const { return _windable; }  // while the post is armed, the hero pulls the rope instead
  void SetWindable(bool windable) { Change(_windable, windable); }
  Event<EchoesRopePost&> Pulled, WindPressed;

  void Pull();
  void ShowProgress(float progress) override;  // a full ring isn't shown

  bool CanInteract() const override { return (Armed() || _windable) && !IsWinding(); }
  LocString Name() const override;
  void Interact(IInteraction&, PlayerInteractor&) override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _hitbox;
  ::Name _pullKey = "Dungeon Crane Pull";
  bool _windable = false;
};
