// What water, and the dry spots in it, tell those who are inside.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class Water;
class WaterExcluder;

class IWaterObject {
 public:
  virtual ~IWaterObject() = default;
  std::vector<Ref<Water>> CurrentWater;  // the volumes add and remove themselves, each once

  virtual void SoakInWater() {}  // he has just come in
  bool IsInWater() const { return !CurrentWater.empty() && CurrentWater.front(); }
};

class IWaterExcludeObject {
 public:
  virtual ~IWaterExcludeObject() = default;
  std::vector<Ref<WaterExcluder>> CurrentExcluders;
};

// Its triggers splash when they dip in: a blade.
class ISplashesInWater {
 public:
  virtual ~ISplashesInWater() = default;
};
