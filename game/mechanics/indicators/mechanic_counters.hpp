// The pips that powers show on the HUD: for a count, an active state, or a power that is ready.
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
  std::optional<::Color> Color;  // of the lit pips
  bool IsHighlighted = false;    // the lit pips pulse
  std::optional<::Color> Glow;
  friend bool operator==(const MechanicCounter&, const MechanicCounter&) = default;
};

class MechanicCounters {
 public:
  Event<std::string_view> Changed;  // raised after a change, with the counter's key

  // `Current` is clamped to 0 … `Max`. Setting equal values does nothing, so this may be called in every frame.
  void Set(std::string_view key, MechanicCounter counter);
  bool Remove(std::string_view key);
  void RaiseChanged(std::string_view key) const { Changed.RaiseGuarded(key); }  // even if the counter hasn't changed

  const MechanicCounter* Find(std::string_view key) const { return _counters.Find(key); }
  const Table<std::string, MechanicCounter>& All() const { return _counters; }

 private:
  Table<std::string, MechanicCounter> _counters;
};
