#include "game/mechanics/pair_weapon/pair_weapon_marks.hpp"

#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

PairWeaponMarks::PairWeaponMarks(PairWeaponTracker& tracker)
    : Entity(&tracker), _tracker(tracker), _key(tracker.Mechanic().AssetName() + "-mark") {
  tracker.Undo([this] { Clear(); });
}

Ref<const EnemyMark> PairWeaponMarks::Look() const {
  const Ptr<Template>& look = _tracker.Mechanic().MarkTemplate();
  return look ? Ref<const EnemyMark>(look->Get<EnemyMark>()) : nullptr;
}

void PairWeaponMarks::Refresh(Test qualifies, const Manner& manner) {
  const PairWeaponMechanic& mechanic = _tracker.Mechanic();
  if (_tracker.IsEnded() || mechanic.Mark() == MechanicMark::None) return;
  const bool isInHand = _tracker.IsInHand();
  bool holds = false;
  if (isInHand || !manner.WhileInHandOnly) {
    if (mechanic.Mark() == MechanicMark::Sparkle || EnemyMarks::IsPreviewOn)
      RefreshSparkles(qualifies);
    else if (_sparkles)
      _sparkles->HideAll();
    if (manner.Verdict)
      holds = *manner.Verdict;
    else
      holds = manner.PipForAnyEnemy ? AnyQualifies(qualifies) : TargetQualifies(qualifies);
  } else if (_sparkles) {
    _sparkles->HideAll();
  }

  if (mechanic.HasReadyPip()) {
    const bool isGlowing = UpdateHold(holds);
    SetPip(true, holds || isGlowing, isGlowing);
  } else {
    const bool isLit = holds || Time::Now() < _flashUntil;
    SetPip(isInHand, isLit, isLit);
  }
}

void PairWeaponMarks::ShowPip(bool holds) {
  const bool isGlowing = UpdateHold(holds);
  SetPip(holds || isGlowing, holds || isGlowing, isGlowing);
}

void PairWeaponMarks::FlashPip() {
  _flashUntil = Time::Now() + FlashSeconds();
  SetPip(true, true, true);
}

void PairWeaponMarks::Flash(Ref<AI> enemy) {
  if (_sparkles) _sparkles->Flash(enemy);
}

bool PairWeaponMarks::UpdateHold(bool holds) {
  const bool hasBegun = holds && !_holds;
  _holds = holds;
  if (hasBegun) _flashUntil = Time::Now() + FlashSeconds();
  return Time::Now() < _flashUntil;
}

void PairWeaponMarks::RefreshSparkles(Test qualifies) {
  const PairWeaponMechanic& mechanic = _tracker.Mechanic();
  if (!_sparkles && Look()) {
    const std::string name = mechanic.AssetName() + "-" + mechanic.MarkTemplate()->AssetName();
    _sparkles = std::make_unique<EnemyMarks>(_tracker.Player(), name, mechanic.MarkTemplate(), mechanic.MarkColor(),
                                             Callback<void(AI&)>(this, [this](AI&) { FlashPip(); }));
    _sparkles->ViewRange = mechanic.MarkViewRange();
  }
  if (_sparkles) _sparkles->Refresh(qualifies);
}

bool PairWeaponMarks::TargetQualifies(Test qualifies) const {
  const Ref<Health> target = _tracker.Player().TargetFinder().CurrentTarget();
  const Ref<AI> enemy = target ? EnemyClass::TryGetEnemy(&target->Object()) : nullptr;
  if (!enemy) return false;
  if (_tracker.Mechanic().Mark() == MechanicMark::Sparkle) return _sparkles && _sparkles->IsShown(enemy);
  return Qualifies(qualifies, *enemy);
}

bool PairWeaponMarks::AnyQualifies(Test qualifies) {
  if (Time::Now() < _nextScan) return _anyQualifies;
  const Ref<const EnemyMark> look = Look();
  _nextScan = Time::Now() + (look ? look->RefreshInterval() : 0.2f);
  const float range = look ? look->ViewRange() : 8;
  const Vec3 hero = _tracker.Player().Tf().Position();
  _anyQualifies = std::ranges::any_of(AI::Instances(), [&](Ref<AI> enemy) {
    return EnemyClass::IsEnemy(enemy) && Distance(enemy->Tf().Position(), hero) <= range &&
           Qualifies(qualifies, *enemy);
  });
  return _anyQualifies;
}

bool PairWeaponMarks::Qualifies(Test qualifies, AI& enemy) const {
  bool yes = false;
  Guarded(&_tracker, [&] { yes = qualifies(enemy); });
  return yes;
}

void PairWeaponMarks::SetPip(bool isShown, bool isLit, bool isGlowing) const {
  if (_tracker.IsEnded()) return;
  const PairWeaponMechanic& mechanic = _tracker.Mechanic();
  PlayerUniqueMechanics& shown = _tracker.Player().UniqueMechanics();
  const Color color = mechanic.MarkColor();
  if (mechanic.HasReadyPip())
    shown.ReadyPips.SetMark(mechanic, isLit ? std::optional(color) : std::nullopt, isGlowing);
  else if (isShown)
    shown.Counters.Set(
        _key,
        {.Source = &mechanic, .Current = isLit, .Max = 1, .Color = color, .IsHighlighted = isGlowing, .Glow = color});
  else
    shown.Counters.Remove(_key);
}

void PairWeaponMarks::Clear() {
  _sparkles.reset();
  PlayerUniqueMechanics& shown = _tracker.Player().UniqueMechanics();
  shown.Counters.Remove(_key);
  shown.ReadyPips.SetMark(_tracker.Mechanic(), std::nullopt, false);
}
