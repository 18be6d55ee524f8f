// What a body does at one moment: where its hips, hands and feet are, not how each bone turns. So states blend without
// sliding feet, and one pose fits bodies of all sizes. BodyRig turns it into bones.
#pragma once
#include "engine/math/vector.hpp"

// Of a hand: At leads from the shoulder, seen from the chest, in arm lengths; Aim is where a blade in it points.
// Of a foot: At leads from where it rests, in leg lengths; Aim is how far the heel is lifted and the foot turned out.
// X goes outwards on both sides. Bend turns the elbow from below the arm (0) to the outside (1), or the knee outwards.
struct LimbPose {
  Vec3 At, Aim;
  float Bend = 0;
};

struct BodyPose {
  Vec3 Hips;  // from where they rest, in leg lengths
  Vec3 Turn;  // of the hips; all turns are in degrees
  Vec3 Back;  // of the chest against the hips
  Vec3 Head;  // against the way that the body faces, however the chest turns
  Vec3 Tail;
  LimbPose Limbs[4];  // left and right hand, left and right foot; a beast stands on all of them
  float Loose = 0;    // 0: feet stand on the ground and the head keeps level; 1: they go where the body goes
  float Jaw = 0;      // 1 is wide open
};

BodyPose Mix(const BodyPose& from, const BodyPose& to, float share);
BodyPose Added(const BodyPose& to, const BodyPose& pose, const BodyPose& rest,
               float share);  // what sets it off from rest
BodyPose WithUpperBody(const BodyPose& legs, const BodyPose& rest);
BodyPose Mirrored(const BodyPose& pose);
