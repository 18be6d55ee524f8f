// Finds room for controls that the player wants larger than they were designed.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class UIControl;

// Those that would meet a neighbour move apart, and keep the gap between them. All others stay where he wants them.
class ControlSpots : public Component {
 public:
  struct Room {
    Vec2 Shift;      // from the place that he wants
    float Size = 1;  // of all: less than he wants only where the screen is full
  };
  Room RoomFor(const UIControl& control);
  void Describe(Fields& f) override;

  struct Spot {
    const UIControl* Control;
    Rect Own;  // where it lies at its own size
    friend bool operator==(const Spot&, const Spot&) = default;
  };

 private:
  Rect OnScreen(const Rect& own) const;
  void MakeRoom(float wanted);

  float _taken = 0;  // by others, along the upper edge
  std::vector<Spot> _spots, _before;
  std::vector<Vec2> _middles;
  float _wanted = 0, _size = 1;
};
