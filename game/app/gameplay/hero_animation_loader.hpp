// Gives the hero an animation controller with placeholder clips, and starts the objects that load the real ones.
#pragma once
#include <memory>

#include "engine/animation/animator.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

// On the hero's object it must come before all components that play animation states in OnCreated. All heroes share
// one controller.
class HeroAnimationLoader : public Component {
 public:
  static Ptr<LazyAnimatorOverrideController> LazyController();      // null before the first hero
  HeroAnimationPreload* Preload() const { return _preload.get(); }  // null in the menu, and before the first frame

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
