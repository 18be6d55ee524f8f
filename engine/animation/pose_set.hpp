// The moves of one kind of body, as a few key poses each.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/body_pose.hpp"
#include "engine/animation/controller_text.hpp"
#include "engine/animation/gait.hpp"
#include "engine/assets/asset.hpp"

class AnimationClip;

// How the way to the next key pose is taken: a blow winds up gently, hits at full speed and runs out.
enum class KeyEase : uint8_t { Gently, Faster, Slower, Evenly };

struct PoseKeyText {  // what it leaves out is as in the key before, and in the first one as in the pose it builds on
  std::optional<float> At;         // as share of the whole; else the keys lie evenly
  std::vector<std::string> When;   // clips that have an event like one of these reach the key at that moment: "*hit*"
  KeyEase Ease = KeyEase::Gently;  // from the key before to this one
  std::optional<Vec3> Hips, Turn, Back, Head, Tail;
  std::optional<Vec3> LeftHand, RightHand, LeftAim, RightAim, LeftFoot, RightFoot, LeftHeel, RightHeel;
  std::optional<float> LeftElbow, RightElbow, Loose, Jaw;
  void Describe(Fields& f);
  BodyPose Over(BodyPose before) const;
};

struct PoseText {
  Name From;         // builds on the first key of that pose
  float Stride = 0;  // 1: feet walk as fast as the clip moves the body
  float Swing = 0;   // how much the arms swing with that
  std::vector<PoseKeyText> Keys;
  void Describe(Fields& f);
};

class PoseSet : public Asset {
 public:
  bool IsBeast = false;  // walks on its hands
  PoseKeyText RestText;
  Members<PoseText> Texts;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
  void OnLoaded() override;  // a set made by code needs the call too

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
  void KeepTime(const AnimationClip& clip) const;

  std::unordered_map<Name, Move> _byName;
};
