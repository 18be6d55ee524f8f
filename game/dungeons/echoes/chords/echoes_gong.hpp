// A gong that the hero strikes by hand or with a weapon. Its owner decides what that does.
#pragma once
#include "game/player/interaction/interactable.hpp"

class AudioEffect;
class Health;

class EchoesGong : public SingleInteractable {
 public:
  Event<EchoesGong&> Struck;  // by the hero, while the gong is armed; it is already ringing

  bool Armed() const { return _armed; }
  void SetArmed(bool armed) { _armed = armed; }
  const Ptr<AudioEffect>& Note() const { return _note; }

  void Strike();
  void Ring(bool glow);
  void Flash();            // glows for a moment
  void ShowLit(bool lit);  // until the next call or flash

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
  int _glowVersion = 0;  // only the newest glow may switch the light off
  bool _armed = false, _lit = false;
};
