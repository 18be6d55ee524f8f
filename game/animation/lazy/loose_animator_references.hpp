// A table of animation clips that are loaded only when needed. It is generated from a controller and a few rules:
//
//   {"$type": "LooseAnimatorReferences", "source": "Hero-Animator", "otherwise": "hero-core",
//    "labels": {"interactions-ladder": ["Climb-Ladder-*"], "hero-dual": ["Movement-Block-Dual", "*_dw_guard_*"]}}
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/late_content.hpp"
#include "game/animation/lazy/animation_clip_asset.hpp"

struct LooseAnimatorReference {
  int Layer = 0;
  Name StateName;
  Name AnimationName;  // of the placeholder, and of the clip that takes its place
  AssetRef<AnimationClipAsset> AnimationAssetReference;
  std::vector<Name> Labels;
};

// Every state of the source gets a reference, and so does its mirrored state. States that an animator enters by itself
// are left out, since they couldn't be loaded in time.
class LooseAnimatorReferences : public Asset, public ReadAtStart {
 public:
  Ptr<AnimatorController> OriginAnimatorController;  // like the source, but with placeholders
  std::vector<LooseAnimatorReference> References;

  const Ptr<AnimatorController>& Source() const { return _source; }

  void Describe(Fields& f) override;
  void OnLoaded() override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Name> LabelsFor(Name state) const;
  void AddReference(int layer, Name state, const std::vector<Name>& labels);

  Ptr<AnimatorController> _source;
  Members<std::vector<std::string>> _labels;  // each with the patterns of its states; a state may fit several
  Name _otherwise;                            // the label of states that fit none
};
