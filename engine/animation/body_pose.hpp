// What a body does at one moment: where its hips, hands and feet are, not how each bone turns. So states blend without
// sliding feet, and one pose fits bodies of all sizes. BodyRig turns it into bones.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/math/vector.hpp"

// Of a hand: At leads from the shoulder, seen from the chest, in arm lengths; Aim is where a blade in it points.
// Of a foot: At leads from where it rests, in leg lengths; Aim is how far the heel is lifted and the foot turned out.
// X goes outwards on both sides. Bend turns the elbow from below the arm (0) to the outside (1), or the knee outwards.
struct LimbPose {
  Vec3 At, Aim;
  float Bend = 0;
};

// Of a bone that poses name, against its rest. The left one of a pair does it as in a mirror.
struct BonePose {
  Vec3 Turn;
  Vec3 Shift;  // in metres; of one of many legs it moves the foot, in leg lengths
  Vec3 Grow;   // its scale less 1
  Vec3 Beat;   // how far it turns to and fro
};

// Of a chain, in degrees. Positive ones lift it, or bend it to the right; an upright chain leans back.
struct ChainPose {
  float Rear = 0;  // at its root
  float Curl = 0;  // spread over its length
  float Arch = 0;  // in its first half, and back again in the second: an S
  float Sway = 0;  // sideways, spread over its length
  float Wave = 0;  // sideways, running along it
};

// Where the feet of one of the two groups of many legs are in their step.
struct GroupStep {
  Vec3 At;         // in leg lengths
  float Turn = 0;  // about the body, in radians
};

struct BodyPose {
  static constexpr size_t MostBones = 24, MostChains = 8;

  Vec3 Hips;  // from where they rest, in leg lengths
  Vec3 Turn;  // of the hips; all turns are in degrees
  Vec3 Back;  // of the chest against the hips
  Vec3 Head;  // against the way that the body faces, however the chest turns
  Vec3 Tail;
  LimbPose Limbs[4];  // left and right hand, left and right foot; a beast stands on all of them
  float Loose = 0;    // 0: feet stand on the ground and the head keeps level; 1: they go where the body goes
  float Jaw = 0;      // 1 is wide open

  GroupStep Steps[2];
  Vec2 WavePhase;        // its cosine and sine, which blend where an angle wouldn't
  float WaveLength = 0;  // in leg lengths; 0: as long as the chain

  // In the order of the PoseNames. Only so many are in use, and only they are blended.
  std::array<BonePose, MostBones> Bones;
  std::array<ChainPose, MostChains> Chains;
  uint8_t BoneCount = 0, ChainCount = 0;
};

// The bones and chains that the poses of one set name. The two of a pair follow each other, the left one first.
struct PoseNames {
  enum class Side : uint8_t { Middle, Left, Right };
  struct Entry {
    std::string Pattern;  // "#" stands for any number
    Side Lies = Side::Middle;
    bool IsUpperBody = false;
    bool Fits(std::string_view name) const;
  };
  std::vector<Entry> Bones, Chains;
};

BodyPose Mix(const BodyPose& from, const BodyPose& to, float share);
// Adds a share of what sets the pose off from the rest.
BodyPose Added(const BodyPose& to, const BodyPose& pose, const BodyPose& rest, float share);
BodyPose WithUpperBody(const BodyPose& legs, const BodyPose& upper, const PoseNames& names);
BodyPose Mirrored(const BodyPose& pose, const PoseNames& names);
