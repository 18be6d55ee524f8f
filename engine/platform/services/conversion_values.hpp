// What the attribution clients of Apple's phones can do besides, and no others.
#pragma once
#include <string_view>

class ConversionValues {
 public:
  virtual ~ConversionValues() = default;
  virtual void SetConversionValue(int fine, std::string_view coarse) = 0;  // what a player is worth to the ad networks
};
