// The numbers of an animator that code and clips set and states read. Flags are integers that count.
#pragma once
#include <span>
#include <vector>

#include "engine/core/name.hpp"

enum class ParameterKind : uint8_t { Float, Integer, Bool, Trigger };

struct ParameterInfo {
  Name Id;
  ParameterKind Kind;
  bool IsDrivenByCurve = false;
  float Value = 0;
};

// One that nobody wrote reads 0, and comes into being when it is written.
class AnimatorParameters {
 public:
  float Get(Name id) const {
    const ParameterInfo* found = Find(id);
    return found ? found->Value : 0;
  }
  const ParameterInfo* Find(Name id) const;
  ParameterInfo& At(Name id, ParameterKind kind);  // keeps the kind that it has
  std::span<const ParameterInfo> All() const { return _all; }
  std::span<ParameterInfo> All() { return _all; }

 private:
  size_t PlaceOf(Name id) const;
  std::vector<ParameterInfo> _all;
  std::vector<uint16_t> _places = std::vector<uint16_t>(32);  // 1 + index in _all; a hash table, at most half full
};
