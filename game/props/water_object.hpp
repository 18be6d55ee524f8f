// Objects that know in which water, and in which dry spots in it, they are. The volumes update these lists.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class Water;
class WaterExcluder;

class IWaterObject {
 public:
  virtual ~IWaterObject() = default;
  std::vector<Ref<Water>> CurrentWater;  // each volume is in it at most once

  virtual void SoakInWater() {}  // called whenever one of its colliders enters water
  bool IsInWater() const { return !CurrentWater.empty() && CurrentWater.front(); }
};

class IWaterExcludeObject {
 public:
  virtual ~IWaterExcludeObject() = default;
  std::vector<Ref<WaterExcluder>> CurrentExcluders;
};

// An object whose triggers splash when they dip in, such as a blade.
class ISplashesInWater {
 public:
  virtual ~ISplashesInWater() = default;
};
