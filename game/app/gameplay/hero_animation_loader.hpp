// Gives the hero his controller of placeholders, and starts those who fill it.
#pragma once
#include <memory>

#include "engine/animation/animator.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

// On the hero, before everything that plays states as it wakes. All heroes of a run share one controller.
class HeroAnimationLoader : public Component {
 public:
  static Ptr<LazyAnimatorOverrideController> LazyController();      // none before the first hero
  HeroAnimationPreload* Preload() const { return _preload.get(); }  // none for the hero of the menu

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override { _preload = nullptr; }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<Player> _player;
  Ref<Animator> _animator;
  Ptr<LooseAnimatorReferences> _animatorReferences;
  std::unique_ptr<HeroAnimationPreload> _preload;
};
