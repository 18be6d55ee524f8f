// The base of crates and dollies: how the hero takes hold of them and lets go, the scraping sound, and the buttons that
// turn them.
#pragma once
#include "game/core/activation_stack.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/player/interaction/player_pull_interactor.hpp"

class PlayerMover;
class SoundSource;

class Pullable : public SingleInteractable,
                 public IPullIntractable,
                 public IInteractableDisabler,
                 public INeedsHeroAnimationsNearby {
 public:
  bool IsHeld() const { return bool(_holder); }
  void ShakeOff();  // whoever holds it lets go

  Task<> Grab(Ref<PlayerPullInteractor> by);
  Task<> LetGo(Ref<PlayerPullInteractor> by);

  ActivationStack& Disabler() final { return _disabler; }
  Transform& transform() const final { return Center(); }
  LocString Name() const final;
  Task<Ptr<Sprite>> IconProvider() final;
  void Interact(IInteraction&, PlayerInteractor& interactor) final;
  std::string_view HeroAnimationLabel() const final { return "interactions-push-pull"; }

  void Move(PlayerPullInteractor& by) override;
  void Attach(PlayerPullInteractor& by) override;
  void Detach(PlayerPullInteractor& by) override;
  void Release(PlayerPullInteractor& by) final { LetGo(&by).Detach(); }

  void OnDestroyed() override;
  void Describe(Fields& f) override;

 protected:
  bool IsBusy() const { return _isBusy; }  // the hero is taking hold or letting go
  bool IsDisabled() const { return _disabler.IsActive(); }

  // Circle moves the hero sideways on a circle around the centre, and keeps him facing it. Returns how far he has
  // moved.
  struct Circling {
    float Sideways;  // the metres that he moved
    float Degrees;   // around the centre
  };
  static Circling Circle(PlayerMover& mover, Vec3 center, float sideways);

  virtual Collider& Handle() const = 0;  // the collider that the hero steps up to
  virtual Transform& Center() const = 0;
  virtual bool CanTurn() const = 0;
  virtual void MakeReady(double /*seconds*/) {}  // called when the hero begins to step up to it
  // Moves the hero and the thing together for one frame. Returns whether it scrapes.
  virtual bool Slide(PlayerMover& mover) = 0;
  virtual void Turn(PlayerMover& mover) = 0;

 private:
  Task<> StepUp(Ref<PlayerPullInteractor> by);
  Task<> ShowTurningButtons();

  Ref<SoundSource> _moveSfx;
  Ref<SceneObject> _rotateUI;
  Ref<PlayerPullInteractor> _holder;
  ActivationStack _disabler;
  bool _isBusy = false;
};
