// The moves of one kind of body, as a few key poses each.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/controller_text.hpp"
#include "engine/animation/gait.hpp"
#include "engine/animation/pose_text.hpp"
#include "engine/assets/asset.hpp"

class AnimationClip;

class PoseSet : public Asset {
 public:
  Footing Walks = Footing::TwoLegs;
  float Beats = 4;                     // swings a second, of bones with a "beat"
  std::vector<std::string> UpperBody;  // the named bones and chains that a layer of the upper body moves
  PoseKeyText RestText;
  Members<PoseText> Texts;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
  void OnLoaded() override;  // call it for a set made in code, too

  PoseNames Names;
  BodyPose Rest;
  bool Has(Name pose) const { return _byName.contains(pose); }
  BodyPose At(const AnimationClip& clip, float normalizedTime, const Gait& gait) const;

 private:
  struct Key {
    float At;
    KeyEase Ease;
    std::vector<std::string> When;
    BodyPose Pose;
  };
  struct Move {
    float Stride, Swing;
    std::vector<Key> Keys;
  };
  static BodyPose At(const Move& move, float time);
  void FindNames();
  BodyPose StartOf(Name pose, int depth = 0) const;
  void KeepTime(const AnimationClip& clip) const;

  std::unordered_map<Name, Move> _byName;
};
