// A controller with other clips in some of its states: for heroes whose clips are loaded when they are needed, and for
// characters that share a controller but not all their moves.
#pragma once
#include <span>
#include <utility>
#include <vector>

#include "engine/animation/animator_controller.hpp"

struct ClipPair {
  const AnimationClip* Base = nullptr;
  Ptr<AnimationClip> Override;  // none while the base plays
};

// Animators that play it go on where they are: no state starts again, no parameter changes.
class AnimatorOverrides : public AnimatorController {
 public:
  explicit AnimatorOverrides(Ptr<AnimatorController> over);

  void ListPairs(std::vector<ClipPair>& all) const;  // every clip of the controller, in its order
  void Apply(std::span<const ClipPair> all);
  void Set(Name baseClip, Ptr<AnimationClip> clip);  // none takes it back; unknown names change nothing

  const AnimationClip& InEffect(const AnimationClip& base) const override;
  const AnimatorController& Root() const override { return *_root; }

 private:
  Ptr<AnimatorController> _root;
  std::unordered_map<const AnimationClip*, Ptr<AnimationClip>> _clips;
};
