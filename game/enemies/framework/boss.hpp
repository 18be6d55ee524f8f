// Marks bosses: an enemy with any component that implements it is one.
#pragma once

class IBoss {
 public:
  virtual ~IBoss() = default;
};
