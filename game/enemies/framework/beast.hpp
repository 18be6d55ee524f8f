// The mark of an animal or plant: a controller that carries it makes its enemy one.
#pragma once

class IBeastKind {
 public:
  virtual ~IBeastKind() = default;
};
