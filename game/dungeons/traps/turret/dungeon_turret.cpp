/*
 * Runs a turret from its placement in a block to its destruction. Initialize rolls the plan and
 * looks up whether the turret was already destroyed in this run, and the first frame then sets up
 * its health. After that OnFrame wakes it or lets it sleep by the hero's distance, and while it is
 * awake FollowCycle derives head angle, sounds, warning and volleys from the seconds since it
 * woke. Death goes into a store kept for the run and is reported as an event. Until Initialize has
 * run, the frame methods do nothing.
 */
#include "game/dungeons/traps/turret/dungeon_turret.hpp"

#include <set>

#include "engine/data/checker.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonTurret);

namespace {
PerRunStore<std::set<Guid>> destroyedTurrets;

DamageType DamageOf(DungeonElement element) {
  switch (element) {
    case DungeonElement::Fire: return DamageType::Fire;
    case DungeonElement::Cold: return DamageType::Cold;
    case DungeonElement::Lightning: return DamageType::Electro;
    case DungeonElement::Air: return DamageType::Air;
    case DungeonElement::Earth: return DamageType::Earth;
    default: return DamageType::None;
  }
}
}  // namespace

void DungeonTurret::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  // The GUID text written here is the same one that Initialize uses as the key for the plan.
  block.Traps.push_back({.Guid = _guid.ToString(),
                         .Kind = TrapKind::Turret,
                         .KeepChain = place.KeepChain,
                         .Repeatable = true,
                         .HitsEnemies = true});
}

void DungeonTurret::Initialize(const PlacedDungeonBlock& placed) {
  const std::string key = _guid.ToString();
  const int floor = CurrentStage::Floor();
  _placed = placed;
  _plan = TurretPlan::Roll(placed.BlockGuid, key, floor);
  _scale = TurretPlan::DamageScale(floor);
  // Scoped by the placed block, so that the same turret in two placed blocks has two separate
  // entries in destroyedTurrets.
  _stateGuid = BlockGuids::Scoped(placed.BlockGuid, key);
  _isDestroyed = destroyedTurrets->contains(_stateGuid);
  _intact->SetActive(!_isDestroyed);
  // Reads the element from _plan and the damage factor from _scale, so both must be set before
  // this call.
  TakeElement();
  SetGlow(false);
  SetHeadYaw(_plan.VolleyYaw(0));
  _isPlaced = true;
}

// With a scale of 1.2, for example, a value of 45 becomes 54.
int DungeonTurret::Scaled(int value) const { return RoundToInt(float(value) * float(_scale)); }

void DungeonTurret::TakeElement() {
  const auto bolt = std::ranges::find(_bolts, Element(), &ElementBolt::Element);
  // Without a matching bolt _shot keeps its former value, while the elemental damage below is
  // still set up.
  if (bolt != _bolts.end()) {
    SetGlowColor(bolt->Glow);
    _shot = bolt->Template.Load();
    _boltSpeed = bolt->FlySpeed;
  }
  const DamagePair kind[]{{.Type = DamageOf(Element())}};
  for (const auto& damager : ElementalDamages::Add(Object(), kind)) {
    _damager = damager;
    damager->SingleDamage = Scaled(_elementSingle);
    damager->DamagePerSecond = Scaled(_elementPerSecond);
    damager->DamageDuration = _elementSeconds;
  }
}

void DungeonTurret::SetGlowColor(Color color) const {
  PropertySet look;
  look.Set("_BaseColor", color);
  for (const auto& glow : _glows) glow->Override(look);
}

void DungeonTurret::SetGlow(bool isOn) const {
  for (const auto& glow : _glows) glow->SetEnabled(isOn);
}

void DungeonTurret::SetHeadYaw(double yaw) const { _head->SetLocalRotation(Quat::Euler(0, float(yaw), 0)); }

void DungeonTurret::OnFirstFrame() {
  // The hit points depend on the scale that Initialize sets. A turret destroyed earlier in the run
  // gets no death handler.
  if (!_isPlaced || _isDestroyed) return;
  _health->SetMaxValue(Scaled(_hitPoints));
  _health->SetValue(Scaled(_hitPoints));
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { OnDeath(); });
}

void DungeonTurret::OnFrame() {
  if (!_isPlaced || _isDestroyed) return;
  if (!IsHeroNear()) {
    if (_isAwake) Sleep();
    return;
  }
  if (!_isAwake) Wake();
  FollowCycle(Time::Now() - _wokeAt);
}

// A missing hero counts as far away, so the turret falls asleep.
bool DungeonTurret::IsHeroNear() const {
  return Facade::Player && Distance(Facade::Player->Tf().Position(), Tf().Position()) <= _wakeRadius;
}

void DungeonTurret::Wake() {
  _isAwake = true;
  _wokeAt = Time::Now();
  // Sleep leaves the head as it is, so this is the angle at which it last stopped, or that of
  // volley 0 on the first waking. HeadYaw gets it as the start for this spell awake.
  _restYaw = _head->LocalRotation().ToEuler().Y;
  _fired = _spun = _warned = 0;
}

void DungeonTurret::Sleep() {
  _isAwake = false;
  // Moves the count over, so that Volleys() doesn't change. After three volleys, a sleep and two
  // more, _firstVolley is 3 and _fired is 2.
  _firstVolley += std::exchange(_fired, 0);
  SetGlow(false);
}

void DungeonTurret::FollowCycle(double secondsAwake) {
  SetHeadYaw(_plan.HeadYaw(secondsAwake, _firstVolley, _restYaw));

  const TurretMoment moment = TurretPlan::PhaseAt(secondsAwake);
  // _spun is one more than the last volley whose sound was played. In volley 2 the first frame of
  // the phase plays it and sets 3, and later frames of that phase are then skipped. _warned works
  // the same way.
  if (moment.Phase == TurretPhase::Spinning && _spun <= moment.Volley) {
    _spun = moment.Volley + 1;
    SoundManager::PlaySfx(Tf().Position(), _spinSfx);
  }
  if (moment.Phase == TurretPhase::Charging && _warned <= moment.Volley) {
    _warned = moment.Volley + 1;
    Charge();
  }
  if (const int due = TurretPlan::VolleysFiredBy(secondsAwake); _fired < due) {
    _fired = due;  // after a long frame only one volley is fired
    SetGlow(false);
    Fire();
  }
}

void DungeonTurret::Charge() const {
  SetGlow(true);
  SoundManager::PlaySfx(Tf().Position(), _chargeSfx);
  // The glow and the sound come regardless of this setting. Without a storage to ask, the
  // indicator is shown.
  const bool isShown = !Facade::Storage || Facade::Storage->SharedStorage->Settings.MagesAttackIndicators;
  if (!_warningIndicator || !isShown) return;
  // FollowCycle has already turned the head in this frame, so the indicator points the way the
  // head does now.
  _warningIndicator->Tf().SetRotation(_head->Rotation());
  _warningIndicator->Play();
}

void DungeonTurret::OnDeath() {
  _isDestroyed = true;
  _isAwake = false;
  SetGlow(false);
  _intact->SetActive(false);
  // insert reports false for a GUID that is already there, so the sound and the event come once
  // for a turret in a run, even if Death is raised again.
  if (!destroyedTurrets->insert(_stateGuid).second) return;
  SoundManager::PlaySfx(Tf().Position(), _brokenSfx);
  DungeonRunEvents::DestructibleBroken(_stateGuid, _placed.BlockGuid, DestructibleKind::Mechanism);
}

void DungeonTurret::ElementBolt::Describe(Fields& f) {
  f("element", Element);
  f("template", Template, Fill::Required);
  f("glow", Glow);
  f("flySpeed", FlySpeed);
}

void DungeonTurret::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("health", _health, Fill::Self);
  f("head", _head, Fill::Required);
  f("spouts", _spouts);
  f("intact", _intact, Fill::Required);
  f("glows", _glows);
  f("bolts", _bolts);
  f("wakeRadius", _wakeRadius);
  f("range", _range);
  f("hitPoints", _hitPoints);
  f("physicalDamage", _physicalDamage);
  f("elementSingle", _elementSingle);
  f("elementPerSecond", _elementPerSecond);
  f("elementSeconds", _elementSeconds);
  f("spinSfx", _spinSfx);
  f("chargeSfx", _chargeSfx);
  f("fireSfx", _fireSfx);
  f("brokenSfx", _brokenSfx);
  f("warningIndicator", _warningIndicator);
}

void DungeonTurret::Validate(Checker& check) const {
  constexpr int DeepestFloor = 8;
  // Both a missing bolt and a duplicate are reported, for each element that the plan allows on
  // floor 8.
  for (DungeonElement element : TurretPlan::ElementsFor(DeepestFloor))
    check.Expect(std::ranges::count(_bolts, element, &ElementBolt::Element) == 1,
                 fmt::format("has not just one bolt for {}", EnumName(element)));
}
