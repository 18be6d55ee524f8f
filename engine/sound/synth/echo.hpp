// A reverb, the echo of a room: each repetition is quieter and duller than the one before.
#pragma once
#include <vector>

class Echo {
 public:
  // The echo dies away in `seconds`. `ear` is 0 (left) or 1 (right): their delays differ a little.
  Echo(float seconds, float rate, int ear);
  float operator()(float in);

 private:
  struct Loop {
    std::vector<float> Way;
    size_t At = 0;
    float Kept = 0, Dull = 0;
  };
  std::vector<Loop> _walls, _corners;
};
