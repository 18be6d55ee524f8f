// Marks animals and plants: an enemy whose controller implements it is one.
#pragma once

class IBeastKind {
 public:
  virtual ~IBeastKind() = default;
};
