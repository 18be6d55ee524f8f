// Finds room for the controls if the player wants them larger than they were designed, or plays on another screen.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class UIControl;

// Controls that would come too close to a neighbour, or lie beyond the edge, move apart and keep a gap. All others stay
// where the player wants them.
class ControlSpots : public Component {
 public:
  struct Room {
    Vec2 Shift;      // from the place that the player wants
    float Size = 1;  // of all controls: less than wanted only if the screen is full
  };
  Room RoomFor(const UIControl& control);
  float Size() const { return _size; }  // of all controls, as RoomFor found it last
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

  float _taken = 0;  // height of the strip at the upper edge that other things take
  std::vector<Spot> _spots, _before;
  std::vector<Vec2> _middles;
  Rect _screen;  // in this object's units
  float _wanted = 0, _size = 1;
};
