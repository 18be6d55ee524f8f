/*
 * Tracks whether the hero is in a bush or tall grass, and turns that into cover, hiding and a
 * visible cue. Refresh is the full step: it calls Track, stores cover and hiding, and updates the
 * cue. Track alone moves only the timing forward, so a caller can compare its answer with the
 * stored InCover and see that cover has ended.
 */
#include "game/masteries/moves/stealth/player_hiding_spot.hpp"

#include "engine/render/sprite_renderer.hpp"
#include "engine/tween/tweens.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/services/facade.hpp"
#include "game/world/plants/grass_area.hpp"
#include "game/world/plants/interactable_bush.hpp"
#include "game/world/plants/tall_grass_plant.hpp"

REGISTER_TYPE(PlayerHidingSpot);
DEBUG_COMMAND(&PlayerHidingSpot::IsHidden,
              {.Name = "hero.hidden", .Description = "Whether a bush or tall grass hides the hero"});

void PlayerHidingSpot::OnCreated() {
  CueHolders.StateChanged.Add(this, [this](bool) { ShowCue(); });
  if (!_cue) return;
  _cue->Tint.A = 0;
  _cue->Object().SetActive(false);
}

float PlayerHidingSpot::Refresh(bool crouching) {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  const bool learned = crouching && rogue && IsLearned(rogue->HidingSpot);
  _inCover = Track(crouching);
  _isHidden = RogueMastery_HidingSpot::Hides(learned, crouching, _inCover);
  ShowCue();
  // Relies on Hides being false whenever learned is false, because rogue and its node may be null
  // then.
  return _isHidden ? rogue->HidingSpot->NoticeRange() : Infinity;
}

bool PlayerHidingSpot::Track(bool crouching) {
  const bool inSpot = crouching && IsInSpot(Tf().Position());
  // Needs the previous _inSpot to tell entering and leaving apart, so that field is overwritten
  // only afterwards.
  _coverEndsAt = RogueMastery_HidingSpot::CoverEndsAt(crouching, _inSpot, inSpot, Time::Now(), _coverEndsAt, _grace);
  _inSpot = inSpot;
  return RogueMastery_HidingSpot::InCover(Time::Now(), _coverEndsAt);
}

bool PlayerHidingSpot::IsInSpot(Vec3 position) const {
  return InteractableBush::HidesPlayerAt(position, _bushReach) || TallGrassPlant::IsNear(position, _plantReach) ||
         std::ranges::any_of(GrassArea::TallAreas(),
                             [&](const Ref<GrassArea>& area) { return area && area->Hides(position, _plantReach); });
}

void PlayerHidingSpot::ShowCue() {
  const bool wanted = _isHidden || CueHolders.IsActive();
  // Refresh calls this at every update; without the early return, each call would restart the
  // fade.
  if (wanted == _cueShown) return;
  _cueShown = wanted;
  if (!_cue) return;

  // Two running fades would both write the alpha. The new one reads the present alpha as its
  // start, so a reversal halfway doesn't jump.
  _cueFade.Kill();
  if (wanted) _cue->Object().SetActive(true);
  _cueFade = Tweens::To(
      &_cue->Object(), [cue = _cue] { return cue->Tint.A; }, wanted ? _cueAlpha : 0.f, _cueFadeDuration,
      [cue = _cue](float alpha) { cue->Tint.A = alpha; });
  // Switches the object off only after a fade-out; it had to be active beforehand for the fade-in
  // to be seen.
  _cueFade.OnDone(this, [this] { _cue->Object().SetActive(_cueShown); });
}

void PlayerHidingSpot::Describe(Fields& f) {
  f("plantReach", _plantReach);
  f("bushReach", _bushReach);
  f("grace", _grace);
  f("cue", _cue);
  f("cueAlpha", _cueAlpha);
  f("cueFadeDuration", _cueFadeDuration);
}
