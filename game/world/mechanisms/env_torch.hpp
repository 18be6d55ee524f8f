// A fire in the world that is lit or out, and the components that go with it. Other objects watch its flag.
#pragma once
#include "game/world/gates/gates_interaction_validator_base.hpp"
#include "game/world/mechanism.hpp"
#include "game/world/saved_flag.hpp"

class AudioEffect;

class EnvTorch : public Component, public SavedFlag {
 public:
  void Activate();
  void ActivateNoSfx();  // shows the fire, but saves nothing; Activate then does nothing until Deactivate
  void Deactivate();

  void OnCreated() override { Show(Flag()); }
  void OnTriggerEnter(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  void Show(bool isLit);

  Ptr<AudioEffect> _activateSfx;
  Ref<SceneObject> _activeFx;
  bool _autoActivate = true;  // the hero lights it by coming near
  bool _isActivated = false;
};

// Lets the hero light a torch by hand.
class TorchInteractable : public Mechanism {
 public:
  TorchInteractable() : Mechanism({.FromEnd = 2}) {}

  bool CanInteract() const override { return Mechanism::CanInteract() && !_torch->Flag(); }
  LocString Name() const override { return {"Master", "Lit"}; }
  Task<Ptr<Sprite>> IconProvider() override;
  void Describe(Fields& f) override { f("torch", _torch, Fill::Parent); }

 private:
  Task<> Use(Ref<Player> hero) override;

  Ref<EnvTorch> _torch;
};

// Puts a torch out some time after it was lit. Each lighting starts a timer of its own, and earlier timers keep
// running.
class DeactivateEnvTorchDelayed : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> BurnDown();

  Ref<EnvTorch> _torch;
  float _delay = 10;
};

// A lock that is open while the torch burns.
class EnvTorchAsGatesLocker : public GatesInteractionValidatorBase {
 public:
  GatesValidationState State() const override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor>) override;

  Ref<EnvTorch> _torch;
};
