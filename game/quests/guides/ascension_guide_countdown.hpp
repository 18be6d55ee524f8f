// The time that is left of a guide's hint, as the value of a placeholder in texts: "3 h 20 min", and in the last hour
// "59 min".
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/localisation/loc_string.hpp"

class AscensionGuideCountdown : public LocVariable {
 public:
  void Set(TimeSpan left);  // the text rounds it up to whole minutes
  TimeSpan Left() const { return _left; }
  std::string Render(const Locale& locale) const override;

 private:
  TimeSpan _left;
  int64_t _minutes = 0;
};
