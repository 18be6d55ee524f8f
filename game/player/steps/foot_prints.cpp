/*
 * Leaves prints and patches on the ground where the hero steps, rolls and lands. The first frame
 * creates the stamps and subscribes to the player's events, and each handler then looks up the
 * ground and adds its mark. If the settings do not load, nothing is subscribed, so the handlers
 * use the stamps without a check, while the late frame and the destruction have to check.
 */
#include "game/player/steps/foot_prints.hpp"

#include "game/player/movement/foot_steps.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/footprints/footprints_setting.hpp"

void FootPrints::OnFirstFrame() {
  const auto settings = FootPrintsSettings::Load();
  if (!settings) return;
  _stamps.emplace(settings, FootPrintStamps::Layout{.Name = "FootPrints",
                                                    .Pit = {settings->Pit, 96},
                                                    .Stain = {settings->Stain, 64},
                                                    .Scuff = {settings->Scuff, 16},
                                                    .Crater = {settings->Crater, 16},
                                                    .Mud = {settings->Mud, 64}});
  _player = Find<Player>();
  _player->FootSteps().Stepped.Add(this, &FootPrints::OnStepped);
  _player->Mover().DiveRolled.Add(this, &FootPrints::OnDiveRolled);
  _player->Mover().RollEnded.Add(this, &FootPrints::OnRollEnded);
  _player->Mover().Landed.Add(this, &FootPrints::OnLanded);
  FootprintsSetting::Changed.Add(this, [this] {
    // Turning the setting off also removes the marks already made.
    if (!FootprintsSetting::Hero()) _stamps->Clear();
  });
}

void FootPrints::OnLateFrame() {
  if (_stamps) _stamps->Carry();
}

void FootPrints::OnDestroyed() {
  if (_stamps) _stamps->Dispose();
}

void FootPrints::OnStepped(const Transform& foot, const CastHit& hit) {
  if (!FootprintsSetting::Hero()) return;
  // A foot on the negative side of the hero's right axis is the left one.
  const bool isLeft = Dot(foot.Position() - Tf().Position(), Tf().Right()) < 0;
  if (const auto ground = _stamps->GroundAt(hit))
    _stamps->AddPrint(*ground, {.Facing = Tf().Forward(), .Mirrored = isLeft});
}

void FootPrints::OnDiveRolled(int) {
  // A dash leaves the flag false, so its end makes no patch either.
  _rolling = !_player->Mover().LastRollWasDash;
  if (_rolling) AddPatch(FootPrintStampKind::Push, true);
}

void FootPrints::OnRollEnded() {
  // Resets the flag as it reads it, so one roll ends with one patch at most.
  if (std::exchange(_rolling, false)) AddPatch(FootPrintStampKind::RollEnd, true);
}

void FootPrints::OnLanded(float height) {
  constexpr float LandMinHeight = 0.6f, LandFootSpread = 0.12f;
  if (height < LandMinHeight || !FootprintsSetting::Hero()) return;
  // Places a print on each side of the hero's position; the left one is mirrored.
  for (const float side : {-LandFootSpread, LandFootSpread}) {
    const auto ground = _stamps->GroundBelow(Tf().Position() + Tf().Right() * side);
    if (!ground) continue;
    _stamps->AddPrint(*ground,
                      {.Facing = Tf().Forward(), .Mirrored = side < 0, .Strength = _stamps->Settings().LandDepth});
  }
  AddPatch(FootPrintStampKind::Impact, false);
}

void FootPrints::AddPatch(FootPrintStampKind kind, bool jitter) {
  if (!FootprintsSetting::Hero()) return;
  const auto ground = _stamps->GroundBelow(Tf().Position());
  // Patches need soft ground, while prints are added on whatever ground is found.
  if (ground && _stamps->IsSoft(*ground)) _stamps->AddPatch(kind, *ground, Tf().Forward(), jitter);
}
