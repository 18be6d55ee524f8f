// The sound of a room: what is heard comes back from all sides, ever duller.
#pragma once
#include <vector>

class Echo {
 public:
  Echo(float seconds, float rate, int ear);  // until it has died away; rooms sound a little different to each ear
  float operator()(float in);

 private:
  struct Loop {
    std::vector<float> Way;
    size_t At = 0;
    float Kept = 0, Dull = 0;
  };
  std::vector<Loop> _walls, _corners;
};
