/*
 * Creates a body's statuses on demand and wires them to the rules by which elements cancel each
 * other or react. An accessor returns the existing status, or makes one and hooks handlers to it:
 * those on Validate can refuse a start, those on Starts try the reactions. The accessors call one
 * another only from within these handlers, so a status looks up its partners when it starts, not
 * when it is made.
 */
#include "game/combat/statuses/status_carrier.hpp"

#include "game/combat/over_time/status_dots.hpp"
#include "game/combat/statuses/reactions.hpp"
#include "game/combat/statuses/status_notice.hpp"

// A new element doesn't clash with a status that has no duration. So a blade whose fire and cold don't last deals both.
static bool Lasts(const ADot& status) { return status.IsActive() && status.RemainingDuration() > 0; }

template <class Status> ADot& StatusCarrier::Make(Slot& slot) {
  slot = std::make_unique<Status>(_body, DotMultipleActivationType::MaxDuration, this);
  return *slot;
}

ADot& StatusCarrier::Fire() {
  if (_flammable) return *_flammable;
  ADot& fire = Make<Flammable>(_flammable);
  fire.Validate.Add(this, [this](ADot::ValidationArgs& start) {
    // Ice counts as a clash only if fire thaws it. Otherwise the body can catch fire while frozen.
    TryExtinguishFire(Lasts(Water()) || Lasts(Cold()) || (Ice.IsFrozen() && IsThawedByFire), start);
  });
  fire.Starts.Add(this, [this](ADot::StartArgs) { TryBurnOut(); });
  return fire;
}

ADot& StatusCarrier::Electricity() {
  if (_electriciable) return *_electriciable;
  ADot& electricity = Make<Electriciable>(_electriciable);
  electricity.Starts.Add(this, [this](ADot::StartArgs) { TryShock(); });
  return electricity;
}

ADot& StatusCarrier::Water() {
  if (_wet) return *_wet;
  ADot& water = Make<Wet>(_wet);
  water.Validate.Add(this, [this](ADot::ValidationArgs& start) {
    // This refusal skips the clash, so a fire that burns inside the ice isn't put out by water.
    if (Ice.IsFrozen() || IsInVines())
      start.CanStart = false;
    else
      TryExtinguishFire(Lasts(Fire()), start);
  });
  water.Starts.Add(this, [this](ADot::StartArgs) {
    // On a body that is both electrified and cold, new water gives a shock. That uses up the
    // water, so the two calls after it find none.
    TryShock();
    TryFreeze();
    TryRoot();
  });
  return water;
}

ADot& StatusCarrier::Cold() {
  if (_freezable) return *_freezable;
  ADot& cold = Make<Freezable>(_freezable);
  cold.Validate.Add(this, [this](ADot::ValidationArgs& start) {
    if (Ice.IsFrozen())
      start.CanStart = false;
    else
      TryExtinguishFire(Lasts(Fire()), start);
  });
  cold.Starts.Add(this, [this](ADot::StartArgs) {
    TryFreeze();
    TryFrostbite();
  });
  return cold;
}

ADot& StatusCarrier::Wind() {
  if (_windable) return *_windable;
  ADot& wind = Make<Windable>(_windable);
  wind.Starts.Add(this, [this](ADot::StartArgs) {
    TryBurnOut();
    TryFrostbite();
  });
  return wind;
}

ADot& StatusCarrier::Earth() {
  if (_rootable) return *_rootable;
  ADot& earth = Make<Rootable>(_rootable);
  earth.Validate.Add(this, [this](ADot::ValidationArgs& start) {
    if (IsInVines()) start.CanStart = false;
  });
  earth.Starts.Add(this, [this](ADot::StartArgs) { TryRoot(); });
  return earth;
}

// Neither side wins: fire on a wet body leaves it neither burning nor wet. The method isn't told
// which element is new, so it refuses the start and stops all three statuses and the ice.
void StatusCarrier::TryExtinguishFire(bool doElementsClash, ADot::ValidationArgs& start) {
  if (!doElementsClash) return;
  start.CanStart = false;
  Fire().Stop();
  Water().Stop();
  Cold().Stop();
  Ice.End();
  Say(StatusNotice::Extinguished);
  Reactions::SpawnSteamFx(&_body).Detach();
}

void StatusCarrier::TryShock() {
  if (Reactions::TryShock(_body, Electricity(), Water())) Say(StatusNotice::Shocked);
}

void StatusCarrier::TryFreeze() {
  // CanFreeze is asked first, so a body that can't freeze keeps its cold and its water.
  if (CanFreeze() && Ice.TryFreeze(Cold(), Water())) Say(StatusNotice::Frozen);
}
