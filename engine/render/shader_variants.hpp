// Shaders that a part of the game will need, so that they can be compiled before it begins.
#pragma once
#include <vector>

#include "engine/render/material.hpp"

class ShaderVariants : public Asset {
 public:
  struct Variant {
    Name Shader;
    std::vector<std::string> With;  // "SKINNED", "SOFT_SHADOWS"…
    void Describe(Fields& f);
  };
  std::vector<Variant> Variants;

  int Count() const { return int(Variants.size()); }
  bool IsWarmedUp() const { return _warmed >= Variants.size(); }
  void WarmUpNext();  // compiles one variant, which may take tens of milliseconds; without a window it compiles none

  void Describe(Fields& f) override;

 private:
  size_t _warmed = 0;
};
