// The parameters of an animator: numbers that code, clips and states set and read. A flag is an integer that counts the
// states that raise it.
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

// A parameter that nobody has set is 0, and is added when it is first set.
class AnimatorParameters {
 public:
  float Get(Name id) const {
    const ParameterInfo* found = Find(id);
    return found ? found->Value : 0;
  }
  const ParameterInfo* Find(Name id) const;
  ParameterInfo& At(Name id, ParameterKind kind);  // adds it if it is missing; an existing parameter keeps its kind
  std::span<const ParameterInfo> All() const { return _all; }
  std::span<ParameterInfo> All() { return _all; }

 private:
  size_t PlaceOf(Name id) const;
  std::vector<ParameterInfo> _all;
  std::vector<uint16_t> _places = std::vector<uint16_t>(32);  // a hash table, at most half full: 1 + index in _all
};
