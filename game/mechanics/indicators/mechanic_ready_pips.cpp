#include "game/mechanics/indicators/mechanic_ready_pips.hpp"

#include "game/mechanics/unique_mechanic.hpp"

MechanicReadyPips::MechanicReadyPips(const Entity* whole, MechanicCounters& counters, MechanicCooldowns& cooldowns)
    : Entity(whole), _counters(counters), _cooldowns(cooldowns) {
  cooldowns.Changed.Add(this,
                        [this](MechanicCooldowns::Mechanic mechanic) { Show(mechanic.As<const UniqueMechanic>()); });
}

void MechanicReadyPips::Add(const UniqueMechanic& mechanic) {
  if (!mechanic.HasReadyPip() || _pips.Has(&mechanic)) return;
  _pips[&mechanic].Key = fmt::format("{0}-ready-{1}", mechanic.AssetName(), ++_lastId);
  Show(&mechanic);
}

void MechanicReadyPips::Remove(const UniqueMechanic& mechanic) {
  const ReadyPip* pip = _pips.Find(&mechanic);
  if (!pip) return;
  const std::string key = pip->Key;
  _pips.Remove(&mechanic);
  _counters.Remove(key);
}

template <class V> void MechanicReadyPips::Change(const UniqueMechanic& mechanic, V ReadyPip::*field, V value) {
  ReadyPip* pip = _pips.Find(&mechanic);
  if (pip && std::exchange(pip->*field, value) != value) Show(&mechanic);
}

void MechanicReadyPips::SetHighlighted(const UniqueMechanic& mechanic, bool isHighlighted) {
  Change(mechanic, &ReadyPip::IsHighlighted, isHighlighted);
}

void MechanicReadyPips::SetHidden(const UniqueMechanic& mechanic, bool isHidden) {
  Change(mechanic, &ReadyPip::IsHidden, isHidden);
}

void MechanicReadyPips::SetMark(const UniqueMechanic& mechanic, std::optional<Color> color, bool isFlashing) {
  ReadyPip* pip = _pips.Find(&mechanic);
  if (!pip || (pip->MarkColor == color && pip->IsMarkFlashing == isFlashing)) return;
  pip->MarkColor = color;
  pip->IsMarkFlashing = isFlashing;
  Show(&mechanic);
}

bool MechanicReadyPips::IsShown(const UniqueMechanic& mechanic) const {
  const ReadyPip* pip = _pips.Find(&mechanic);
  return pip && _counters.Find(pip->Key);
}

void MechanicReadyPips::Show(Ref<const UniqueMechanic> mechanic) {
  const ReadyPip* pip = mechanic ? _pips.Find(mechanic) : nullptr;
  if (!pip) return;
  if (pip->IsHidden) {
    _counters.Remove(pip->Key);
    return;
  }
  const bool isHighlighted = pip->IsHighlighted || pip->IsMarkFlashing;
  const bool isLit = isHighlighted || pip->MarkColor || !_cooldowns.IsActive(mechanic);
  _counters.Set(pip->Key, {.Source = mechanic,
                           .Current = isLit,
                           .Max = 1,
                           .Color = pip->MarkColor ? pip->MarkColor : mechanic->PipColor(),
                           .IsHighlighted = isHighlighted,
                           .Glow = pip->MarkColor});
}
