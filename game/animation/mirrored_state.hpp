// The names of states for a weapon in the left hand: those of the states for the right hand, with a suffix.
#pragma once
#include <string>

#include "engine/core/name.hpp"

namespace MirroredState {
constexpr std::string_view Suffix = " 0";
inline Name Of(Name state, bool isMirrored) {
  return isMirrored ? Name(std::string(state.Text()).append(Suffix)) : state;
}
inline Name Undone(Name state) {
  std::string_view text = state.Text();
  if (!text.ends_with(Suffix)) return state;
  text.remove_suffix(Suffix.size());
  return Name(text);
}
}  // namespace MirroredState
