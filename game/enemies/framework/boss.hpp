// The mark of a boss: any component that carries it makes its enemy one.
#pragma once

class IBoss {
 public:
  virtual ~IBoss() = default;
};
