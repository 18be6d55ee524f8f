// Finds room for the controls where the player wants them larger than they were designed, or has another screen now.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class UIControl;

// Those that would meet a neighbour or lie beyond the edge move apart, and keep the gaps between them. All others stay
// where he wants them.
class ControlSpots : public Component {
 public:
  struct Room {
    Vec2 Shift;      // from the place that he wants
    float Size = 1;  // of all: less than he wants only where the screen is full
  };
  Room RoomFor(const UIControl& control);
  float Size() const { return _size; }  // of all, as it was last found
  void Describe(Fields& f) override;

  struct Spot {
    const UIControl* Control;
    Rect Own;  // where it lies before it grows
    friend bool operator==(const Spot&, const Spot&) = default;
  };

 private:
  void MakeRoom();
  bool MoveApart(const Rect& screen, float growth);
  Vec2 Within(const Rect& screen, const Rect& own, Vec2 middle, float growth) const;

  float _taken = 0;  // by others, along the upper edge
  std::vector<Spot> _spots, _before;
  std::vector<Vec2> _middles;
  Rect _screen;  // in its units
  float _wanted = 0, _size = 1;
};
