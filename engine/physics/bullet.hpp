// Includes the physics library, Bullet, only for files in this folder, and converts values to its types and back.
#pragma once
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <btBulletDynamicsCommon.h>
#pragma clang diagnostic pop

#include "engine/math/pose.hpp"

inline btVector3 ToBullet(Vec3 v) { return {v.X, v.Y, v.Z}; }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btTransform ToBullet(const Pose& pose) {
  const Quat& r = pose.Rotation;
  return btTransform(btQuaternion(r.X, r.Y, r.Z, r.W), ToBullet(pose.Position));
}
inline Pose FromBullet(const btTransform& place) {
  btQuaternion r = place.getRotation();
  return {FromBullet(place.getOrigin()), {r.x(), r.y(), r.z(), r.w()}};
}
