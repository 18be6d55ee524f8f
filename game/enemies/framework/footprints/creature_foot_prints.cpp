/*
 * Turns the reported steps of creatures into prints on the ground, and counts why a step left
 * none. Steps arrive through the static event CreatureFootSteps::Stepped, to which the instance
 * subscribes on its first frame, after it has built its stamps from the settings. Stamp then asks
 * in turn for the option, the view, the ground and a place for the print.
 */
#include "game/enemies/framework/footprints/creature_foot_prints.hpp"

#include "engine/camera/camera.hpp"
#include "engine/scene/scene.hpp"
#include "game/enemies/framework/footprints/creature_foot_steps.hpp"
#include "game/props/footprints/footprints_setting.hpp"

void CreatureFootPrints::EnsureIn(Scene& scene) {
  // An instance that is dying no longer counts, so a successor can be made before it is gone.
  if (!_instance || _instance->Dying()) scene.Create("CreatureFootPrints").Add<CreatureFootPrints>();
}

// The instance already there stays and the newcomer destroys itself; two would stamp each step
// twice.
void CreatureFootPrints::OnCreated() {
  if (_instance && !_instance->Dying())
    Destroy();
  else
    _instance = this;
}

void CreatureFootPrints::OnFirstFrame() {
  const auto settings = FootPrintsSettings::Load();
  // If one of these is missing, _stamps stays empty and nothing is subscribed; Stamp then counts
  // its calls as Off.
  if (!settings || !settings->CreaturePit || !settings->CreatureStain || !settings->CreatureMud) return;
  _stamps.emplace(settings, FootPrintStamps::Layout{.Name = "CreatureFootPrints",
                                                    .Parent = &Tf(),
                                                    .Pit = {settings->CreaturePit, settings->CreaturePitCap},
                                                    .Stain = {settings->CreatureStain, settings->CreatureStainCap},
                                                    .Mud = {settings->CreatureMud, settings->CreatureMudCap},
                                                    .Frames = Frames});
  CreatureFootSteps::Stepped.Add(
      this, [this](const CreatureFootSteps& creature, const Transform& foot) { Stamp(creature, foot); });
  // Stamp refuses new prints while the option is off, but those already made have to be removed
  // here.
  FootprintsSetting::Changed.Add(this, [this] {
    if (!FootprintsSetting::Enemies()) Clear();
  });
}

void CreatureFootPrints::OnLateFrame() {
  if (_stamps) _stamps->Carry();
}

void CreatureFootPrints::Clear() {
  if (_stamps) _stamps->Clear();
}

// Reads _stamps unchecked, so Stamp tests it first. The margin admits feet just outside the
// picture: an x of -0.1 passes, 1.2 doesn't. Z is tested because a point behind the camera can
// have x and y within the picture too.
bool CreatureFootPrints::InView(Vec3 foot) const {
  constexpr float ScreenMargin = 0.15f;
  const auto camera = Camera::Main();
  if (!camera || Distance(camera->Tf().Position(), foot) > _stamps->Settings().CreatureMaxDistance) return false;
  const Vec3 seen = camera->ToViewport(foot);
  return seen.Z > 0 && std::min(seen.X, seen.Y) > -ScreenMargin && std::max(seen.X, seen.Y) < 1 + ScreenMargin;
}

// A call raises Steps and one of the other counters, so those add up to Steps. The ground is
// looked for only after the view check, which spares the search for steps nobody sees.
bool CreatureFootPrints::Stamp(const CreatureFootSteps& creature, const Transform& foot) {
  auto refuse = [](int& reason) {
    ++reason;
    return false;
  };
  ++_counters.Steps;
  if (!_stamps || !FootprintsSetting::Enemies()) return refuse(_counters.Off);
  if (!InView(foot.Position())) return refuse(_counters.Far);
  const auto ground = _stamps->GroundBelow(foot.Position());
  if (!ground) return refuse(_counters.NoGround);

  const FootPrintsSettings& settings = _stamps->Settings();
  // With a scale of 1.5, a shape size of 0.4 and a size of 2 this is 1.2; in mud, a MudSize of
  // 1.25 makes it 1.5.
  const float size = creature.Tf().Scale().Y * settings.CreatureShapeSizeOf(creature.Shape()) * creature.Size();
  const bool isMud = _stamps->KindOf(*ground) == FootPrintKind::Mud;
  const FootPrintStamps::Foot print{.Facing = creature.Tf().Forward(),
                                    .Mirrored = creature.IsLeft(foot),
                                    .Size = isMud ? size * creature.MudSize() : size,
                                    .Lifetime = settings.CreatureLifetime,
                                    .Frame = int(creature.Shape()),
                                    .Round = creature.Shape() == CreatureFootShape::LegTips};
  if (!_stamps->AddPrint(*ground, print)) return refuse(_counters.NotPlaced);
  ++_counters.Printed;
  return true;
}
