// A controller with other clips in some of its states: for heroes, whose clips are loaded when they are needed.
#pragma once
#include <span>
#include <utility>
#include <vector>

#include "engine/animation/animator_controller.hpp"

struct ClipPair {
  const AnimationClip* Base = nullptr;
  Ptr<AnimationClip> Override;  // null: Base plays
};

// Changing overrides restarts no state of the animators that use them, and changes no parameter.
class AnimatorOverrides : public AnimatorController {
 public:
  explicit AnimatorOverrides(Ptr<AnimatorController> over);

  void ListPairs(std::vector<ClipPair>& all) const;  // fills `all` with the controller's clips and their overrides
  void Apply(std::span<const ClipPair> all);
  void Set(Name baseClip, Ptr<AnimationClip> clip);  // null removes the override; unknown names change nothing

  const AnimationClip& InEffect(const AnimationClip& base) const override;
  const AnimatorController& Root() const override { return *_root; }

 private:
  Ptr<AnimatorController> _root;
  std::unordered_map<const AnimationClip*, Ptr<AnimationClip>> _clips;
};
