// What only the attribution clients of Apple's phones can do, in addition to AttributionClient.
#pragma once
#include <string_view>

class ConversionValues {
 public:
  virtual ~ConversionValues() = default;
  virtual void SetConversionValue(int fine, std::string_view coarse) = 0;  // tells ad networks how valuable a player is
};
