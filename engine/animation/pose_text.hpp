// How files write the key poses of a move.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/body_pose.hpp"
#include "engine/data/members.hpp"

// How the way to the next key pose is taken: a blow winds up gently, hits at full speed and runs out.
enum class KeyEase : uint8_t { Gently, Faster, Slower, Evenly };

struct BoneKeyText {  // [0, 40, 0] is short for {"turn": [0, 40, 0]}
  struct Given {
    std::optional<Vec3> Turn, Shift, Scale, Beat;
    void Describe(Fields& f);
  } Values;
};

struct ChainKeyText {
  std::optional<float> Rear, Curl, Arch, Sway, Wave;
  void Describe(Fields& f);
};

struct PoseKeyText {  // what it leaves out is as in the key before, and in the first one as in the pose it builds on
  std::optional<float> At;         // as share of the whole; else the keys lie evenly
  std::vector<std::string> When;   // clips that have an event like one of these reach the key at that moment: "*hit*"
  KeyEase Ease = KeyEase::Gently;  // from the key before to this one
  Name Like;                       // it begins as the first key of that pose, and not as the key before
  std::optional<Vec3> Hips, Turn, Back, Head, Tail;
  std::optional<Vec3> LeftHand, RightHand, LeftAim, RightAim, LeftFoot, RightFoot, LeftHeel, RightHeel;
  std::optional<float> LeftElbow, RightElbow, Loose, Jaw;

  // By the names of the figure: "*" means both sides, and "#" all numbers.
  Members<BoneKeyText> Bones;
  Members<Vec3> Feet;
  Members<ChainKeyText> Chains;

  void Describe(Fields& f);
  void AddNames(PoseNames& names) const;
  BodyPose Over(BodyPose before, const PoseNames& names) const;
};

struct PoseText {
  Name From;         // builds on the first key of that pose
  float Stride = 0;  // 1: feet walk as fast as the clip moves the body
  float Swing = 0;   // how much the arms swing with that
  std::vector<PoseKeyText> Keys;
  void Describe(Fields& f);
};

void ReadValue(BoneKeyText& to, const JsonNode& from, DataReader& reader);
void WriteValue(const BoneKeyText& from, DataWriter& writer);
