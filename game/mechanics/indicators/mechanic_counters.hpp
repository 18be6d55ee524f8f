// The pips that powers show on the HUD: marks gathered, a state that holds, a power that is ready.
#pragma once
#include <optional>
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "engine/math/color.hpp"
#include "game/mechanics/i_unique_mechanic.hpp"

struct MechanicCounter {
  Ref<const IUniqueMechanic> Source;  // whose icon stands beside the pips
  int Current = 0, Max = 1;
  std::optional<::Color> Color;  // of the lit ones
  bool IsHighlighted = false;    // they pulse
  std::optional<::Color> Glow;
  friend bool operator==(const MechanicCounter&, const MechanicCounter&) = default;
};

class MechanicCounters {
 public:
  Event<std::string_view> Changed;  // with the key, once the change is made

  // `Current` is kept within 0 to `Max`. Setting what is there already does nothing, so it may be done in every frame.
  void Set(std::string_view key, MechanicCounter counter);
  bool Remove(std::string_view key);
  void RaiseChanged(std::string_view key) const { Changed.RaiseGuarded(key); }  // something behind the numbers changed

  const MechanicCounter* Find(std::string_view key) const { return _counters.Find(key); }
  const Table<std::string, MechanicCounter>& All() const { return _counters; }

 private:
  Table<std::string, MechanicCounter> _counters;
};
