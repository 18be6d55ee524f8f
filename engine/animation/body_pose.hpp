// What a body does at one moment: where its hips, hands and feet are, not how each bone turns. So states blend without
// sliding feet, and one pose fits bodies of all sizes. BodyRig turns it into rotations of bones.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/math/vector.hpp"

// For a hand, At is the position relative to the shoulder, in the chest's space and in arm lengths; Aim is the
// direction of a blade in the hand. For a foot, At is the offset from its rest position, in leg lengths; Aim.X and
// Aim.Y are the degrees by which the heel is lifted and the foot turned out. X points outwards on both sides. Bend
// moves the elbow from below the arm (0) to the outside (1), or the knee outwards.
struct LimbPose {
  Vec3 At, Aim;
  float Bend = 0;
};

// What a pose adds to a named bone after trunk and limbs are posed. Values are as for a right bone; on a left one they
// are mirrored.
struct BonePose {
  Vec3 Turn;
  Vec3 Shift;  // in metres; for a leg of the BodyPlan, in leg lengths, and moves its foot
  Vec3 Grow;   // its scale minus 1
  Vec3 Beat;   // how far it swings to and fro
};

// The pose of a chain, in degrees. Positive values lift the chain, or bend it to the right; an upright chain leans
// back.
struct ChainPose {
  float Rear = 0;  // at its root
  float Curl = 0;  // spread over its length
  float Arch = 0;  // in its first half, and back again in the second: an S
  float Sway = 0;  // sideways, spread over its length
  float Wave = 0;  // sideways, running along it
};

// How far the feet of one group of legs (see BodyPlan) are from where they rest.
struct GroupStep {
  Vec3 At;         // in leg lengths
  float Turn = 0;  // about the body, in radians
};

struct BodyPose {
  static constexpr size_t MostBones = 24, MostChains = 8;

  Vec3 Hips;  // offset from their rest position, in leg lengths
  Vec3 Turn;  // of the hips, in degrees, as are Back, Head and Tail
  Vec3 Back;  // of the chest relative to the hips
  Vec3 Head;  // relative to the direction that the body faces, however the chest turns
  Vec3 Tail;
  LimbPose Limbs[4];  // left and right hand, left and right foot; a beast stands on all of them
  float Loose = 0;    // 0: feet stand on the ground and the head keeps level; 1: they move with hips and chest
  float Jaw = 0;      // 1 is wide open

  GroupStep Steps[2];
  Vec2 WavePhase;        // cosine and sine of the wave's phase: unlike an angle, they can be blended
  float WaveLength = 0;  // in leg lengths; 0: as long as the chain

  // Indexed like the PoseNames. Only the first BoneCount bones and ChainCount chains are used.
  std::array<BonePose, MostBones> Bones;
  std::array<ChainPose, MostChains> Chains;
  uint8_t BoneCount = 0, ChainCount = 0;
};

// The bones and chains that the poses of a PoseSet name. The left one of a pair comes directly before the right one.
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
// Returns `to` plus this share of the difference between `pose` and `rest`.
BodyPose Added(const BodyPose& to, const BodyPose& pose, const BodyPose& rest, float share);
BodyPose WithUpperBody(const BodyPose& legs, const BodyPose& upper, const PoseNames& names);
BodyPose Mirrored(const BodyPose& pose, const PoseNames& names);
