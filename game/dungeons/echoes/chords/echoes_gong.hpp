// A gong that the hero strikes by hand or with a weapon. What that means, its owner knows.
#pragma once
#include "game/player/interaction/interactable.hpp"

class AudioEffect;
class Health;

class EchoesGong : public SingleInteractable {
 public:
  Event<EchoesGong&> Struck;  // by the hero, while it is armed. It rings already.

  bool Armed() const { return _armed; }
  void SetArmed(bool armed) { _armed = armed; }
  const Ptr<AudioEffect>& Note() const { return _note; }

  void Strike();
  void Ring(bool glow);
  void Flash();            // a glow that goes by itself
  void ShowLit(bool lit);  // until it is told else, or flashes

  bool CanInteract() const override { return _armed; }
  LocString Name() const override { return {"Master", "Dungeon Gong Strike"}; }
  void Interact(IInteraction&, PlayerInteractor&) override { Strike(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Glow();

  Ref<Health> _hitbox;
  Ref<Transform> _disc;
  Ref<SceneObject> _glow;
  Ptr<AudioEffect> _note;
  float _glowSeconds = 0.9f;

  double _lastStruck = -10;
  int _glowVersion = 0;  // only the newest glow may go out
  bool _armed = false, _lit = false;
};
