// Objects that know in which water, and in which dry spots in it, they are. The volumes keep these lists.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class Water;
class WaterExcluder;

class IWaterObject {
 public:
  virtual ~IWaterObject() = default;
  std::vector<Ref<Water>> CurrentWater;  // the volumes add and remove themselves, each once

  virtual void SoakInWater() {}  // called when the object has just come in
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
