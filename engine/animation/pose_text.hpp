// The file format of a move's key poses.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/body_pose.hpp"
#include "engine/data/members.hpp"

// How a body moves from one key pose to the next. Gently starts and ends slowly, Faster speeds up, Slower slows down.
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

// What a key leaves out is as in the key before, or for the first key as in PoseText::From.
struct PoseKeyText {
  std::optional<float> At;         // as share of the move's time; by default the keys are spread evenly
  std::vector<std::string> When;   // the key is reached when the clip sends an event that fits one of these: "*hit*"
  KeyEase Ease = KeyEase::Gently;  // from the key before to this one
  Name Like;                       // if set, what the key leaves out is as in the first key of the pose with this name
  std::optional<Vec3> Hips, Turn, Back, Head, Tail;
  std::optional<Vec3> LeftHand, RightHand, LeftAim, RightAim, LeftFoot, RightFoot, LeftHeel, RightHeel;
  std::optional<float> LeftElbow, RightElbow, Loose, Jaw;

  // By the names in the figure: "*" stands for both sides, "#" for any number.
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
  float Swing = 0;   // how much the arms swing while walking
  std::vector<PoseKeyText> Keys;
  void Describe(Fields& f);
};

void ReadValue(BoneKeyText& to, const JsonNode& from, DataReader& reader);
void WriteValue(const BoneKeyText& from, DataWriter& writer);
