// One pip for each power that shows whether it is ready.
#pragma once
#include "game/mechanics/indicators/mechanic_cooldowns.hpp"
#include "game/mechanics/indicators/mechanic_counters.hpp"

class UniqueMechanic;

// A pip is lit while its power has no cooldown, and is one of the HUD's MechanicCounters. Calls for a power without a
// pip do nothing.
class MechanicReadyPips : public Entity {
 public:
  MechanicReadyPips(const Entity* whole, MechanicCounters& counters, MechanicCooldowns& cooldowns);

  void Add(const UniqueMechanic& mechanic);  // does nothing if the mechanic has no ready pip, or already shows it
  void Remove(const UniqueMechanic& mechanic);

  void SetHighlighted(const UniqueMechanic& mechanic, bool isHighlighted);  // while its effect runs
  void SetHidden(const UniqueMechanic& mechanic, bool isHidden);
  void SetMark(const UniqueMechanic& mechanic, std::optional<Color> color, bool isFlashing);  // lights it in `color`
  bool IsShown(const UniqueMechanic& mechanic) const;

 private:
  struct ReadyPip {
    std::string Key;
    bool IsHighlighted = false, IsHidden = false, IsMarkFlashing = false;
    std::optional<Color> MarkColor;
  };
  void Show(Ref<const UniqueMechanic> mechanic);
  template <class V> void Change(const UniqueMechanic& mechanic, V ReadyPip::*field, V value);

  MechanicCounters& _counters;
  MechanicCooldowns& _cooldowns;
  Table<Ref<const UniqueMechanic>, ReadyPip> _pips;
  int _lastId = 0;
};
