// Remembers one value for each attacker, or for each victim, until the frame ends: for decisions that apply to all hits
// of one swing.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/core/time.hpp"

class SceneObject;

template <class T = bool, class Attacker = Ref<SceneObject>> class SwingGuard {
 public:
  std::optional<T> TryGet(const Attacker& attacker) {
    Refresh();
    auto found = std::ranges::find(_swings, attacker, &Swing::Who);
    return found == _swings.end() ? std::nullopt : std::optional(found->Value);
  }
  bool Contains(const Attacker& attacker) { return TryGet(attacker).has_value(); }
  void Remember(const Attacker& attacker, T value) {
    Refresh();
    std::erase_if(_swings, [&](const Swing& swing) { return swing.Who == attacker; });
    _swings.push_back({attacker, std::move(value)});
  }
  void Refresh() {
    if (std::exchange(_frame, Time::Frame()) != Time::Frame()) _swings.clear();
  }

 private:
  struct Swing {
    Attacker Who;
    T Value;
  };
  std::vector<Swing> _swings;
  uint64_t _frame = 0;
};
