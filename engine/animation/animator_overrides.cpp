/*
 * Keeps a map from the clips of a root controller to their replacements, keyed by the address of
 * the base clip. Layers and states come from the root, and InEffect swaps a clip only when it is
 * asked for.
 */
#include "engine/animation/animator_overrides.hpp"

AnimatorOverrides::AnimatorOverrides(Ptr<AnimatorController> over) : _root(std::move(over)) {
  // Taking over its root as well keeps _root from being an AnimatorOverrides, so Root needs a
  // single step.
  if (auto below = _root.As<AnimatorOverrides>()) {  // copies the overrides of another AnimatorOverrides
    _clips = below->_clips;
    _root = below->_root;
  }
}

void AnimatorOverrides::ListPairs(std::vector<ClipPair>& all) const {
  all.clear();
  for (auto& base : _root->Clips()) {
    auto found = _clips.find(base.Get());
    all.push_back({base.Get(), found == _clips.end() ? nullptr : found->second});
  }
}

void AnimatorOverrides::Apply(std::span<const ClipPair> all) {
  // Clips that `all` doesn't mention keep their overrides.
  for (auto& [base, clip] : all) {
    if (clip)
      _clips[base] = clip;
    else
      _clips.erase(base);
  }
}

void AnimatorOverrides::Set(Name baseClip, Ptr<AnimationClip> clip) {
  for (auto& base : _root->Clips())
    if (base->Id == baseClip) {
      if (clip)
        _clips[base.Get()] = clip;
      else
        _clips.erase(base.Get());
      return;
    }
}

const AnimationClip& AnimatorOverrides::InEffect(const AnimationClip& base) const {
  auto found = _clips.find(&base);
  return found == _clips.end() ? base : *found->second;
}
