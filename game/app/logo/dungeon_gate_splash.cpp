/*
 * Animates the layered title picture and the camera's flight into it. OnFrame advances a clock of
 * its own, derives one View from it, and hands that to the layers, torch, eyes, mist and overlays,
 * so that they all move together. FlyIn starts the flight just by setting _flyStart; CurrentView
 * turns this into Fly, which is -1 before the flight and then runs from 0 to 1. WaitMinShow and
 * FlyIn wait for the same clock, so they finish only while OnFrame is running.
 */
#include "game/app/logo/dungeon_gate_splash.hpp"

#include "engine/core/random.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/app/logo/floor_shear.hpp"
#include "game/app/logo/splash_math.hpp"

REGISTER_TYPE(DungeonGateSplash);

using Splash::SetAlpha;
using Splash::Smooth;
using std::sin;

// Holds each index from 0 to 7 once, and no frame is followed by its neighbour in the list, so the
// flame leaps instead of gliding.
static constexpr size_t FlameOrder[] = {0, 3, 1, 5, 2, 7, 4, 6};

Task<> DungeonGateSplash::WaitMinShow() {
  while (_time < _minShow) co_await Wait::NextFrame(this);
}

Task<> DungeonGateSplash::FlyIn() {
  // A second call during the flight keeps the earlier start and waits for the same flight.
  _flyStart = std::min(_flyStart, _time);
  while (_time < _flyStart + _flyDuration) co_await Wait::NextFrame(this);
}

void DungeonGateSplash::OnCreated() {
  const Vec2 pivot = _mid.Transform->Pivot();
  // The pivot counts from the bottom and the focus from the top: a pivot height of 0.4 lies at 0.6
  // of the stage height.
  _focus = {pivot.X * StageWidth, (1 - pivot.Y) * StageHeight};
  // The alphas set in the scene are kept as a base. Scaling the current alpha in each frame would
  // add up the changes.
  _wallGlowAlpha = _wallGlow->Tint().A;
  _flameGlowAlpha = _flameGlow->Tint().A;
  _vignetteAlpha = _vignette->Tint().A;
  for (Eye& eye : _eyes) eye.NextBlink = Random::Float(1.5f, 5);
  _motes.Begin();
}

void DungeonGateSplash::OnFrame() {
  constexpr float LongestStep = 0.05f;  // so that long frames during start-up don't make the picture jump
  const float seconds = std::min(float(Time::Delta(Clock::Unscaled)), LongestStep);
  _time += seconds;

  const View view = CurrentView();
  MoveLayers(view);
  BurnTorch(view, seconds);
  MoveEyes(view);
  DriftMist(*_mistBack, 18, view.Unit);
  DriftMist(*_mistFront, 40, view.Unit);
  CloseIn(view.Fly);
}

// Frees the large textures: the title picture is shown only once in a run, but its template would keep them in memory.
void DungeonGateSplash::OnDestroyed() {
  for (auto image : FindAllBelow<UiRawImage>(true))
    if (image->Shown()) image->Shown()->FreeContent();
  // The flame shows one frame at a time, so the search above can't reach the pictures of the
  // others.
  for (auto& flame : _flameFrames) flame->Picture->FreeContent();
}

DungeonGateSplash::View DungeonGateSplash::CurrentView() const {
  const float fly = _time >= _flyStart ? Clamp01((_time - _flyStart) / _flyDuration) : -1;
  // Fast at first, then slowing: halfway through the intro it is already 1 - 0.5^3 = 0.875.
  const float ease = 1 - std::pow(1 - Clamp01(_time / _intro), 3.f);
  const float phase = 2 * Pi * _time;
  float sway = ease * _sway * sin(phase / _swayPeriod);
  float dolly = ease * (0.015f * sin(phase / 7) + _idleDolly);
  float shift = 0;  // 0: at the middle of the stage, 1: at the focus

  if (fly >= 0) {
    constexpr float RunUp = 0.14f;  // the share of the flight in which the camera backs off
    sway *= 1 - Smooth(fly / 0.35f);
    // The pan to the focus runs from 0.2 to 0.7 of the flight.
    shift = Smooth((fly - 0.2f) * 2);
    const float rush = (fly - RunUp) / (1 - RunUp);
    // Both branches give -_pullback at the end of the run-up, so the camera doesn't jump. At the
    // end of the flight the idle part cancels out, and dolly is exactly _endDolly wherever the
    // idle motion stood.
    dolly += fly < RunUp ? -_pullback * sin(Pi / 2 * fly / RunUp)
                         : -_pullback + rush * rush * (_pullback + _endDolly - dolly);
  }
  const float tilt = _tilt * Clamp01(dolly / _idleDolly);
  // At shift 1 the tilt cancels out and the focus lies exactly in the middle of the stage.
  const Vec2 pan{shift * (StageWidth / 2 - _focus.X), -tilt + (StageHeight / 2 - _focus.Y + tilt) * shift};
  return {fly, ease, _stage->Size().Y / StageHeight, sway, dolly, pan};
}

float DungeonGateSplash::PlaceLayer(const Layer& layer, const View& view) const {
  // Perspective: at depth 2 and dolly 1 a layer is drawn at scale 2. The lower limit avoids
  // dividing by zero or a negative distance once the camera reaches the layer, which is then
  // switched off.
  const float distance = layer.Depth - view.Dolly;
  const float scale = layer.Depth / std::max(distance, 0.001f);
  // The hero's layer is the reference and gets 0. A layer twice as deep shifts by half the sway,
  // the other way.
  const float parallax = (_hero.Depth / layer.Depth - 1) * view.Sway;
  layer.Transform->Object().SetActive(distance > LayerCulledDistance);
  layer.Transform->SetLocalScale({scale, scale, 1});
  layer.Transform->SetAnchoredPosition(Vec2{view.Pan.X + parallax, -view.Pan.Y} * view.Unit);
  return scale;
}

void DungeonGateSplash::MoveLayers(const View& view) {
  const float heroScale = PlaceLayer(_hero, view);
  PlaceLayer(_back, view);
  const float midScale = PlaceLayer(_mid, view);
  PlaceLayer(_front, view);
  // The middle layer's parallax with the opposite sign, divided by that layer's scale to express
  // it in the layer's own units.
  _floor->SetShift(view.Unit * -view.Sway * (_hero.Depth / _mid.Depth - 1) / midScale);

  const float breath = 0.004f * sin(2 * Pi * _time / 3.6f);
  _heroBody->SetLocalScale({1, 1 + breath, 1});

  // The blade points into the picture, so its tip sways as if it were behind the hero.
  constexpr float TipDepth = 0.08f, BladeLength = 192;
  // The same parallax formula as in PlaceLayer. Divided by the blade's length it is a small angle
  // in radians: 1.92 gives 0.01, or about 0.57 degrees.
  const float tipSway = view.Sway * (_hero.Depth / (_hero.Depth + TipDepth) - 1) * 1.5f / heroScale;
  _blade->SetLocalRotation(Quat::Euler(0, 0, ToDegrees(tipSway / BladeLength)));
}

void DungeonGateSplash::BurnTorch(const View& view, float seconds) {
  constexpr float Steady = 0.8f, FramesPerSecond = 12;
  const float t = _time;
  // Three sines of unrelated speeds hide the repetition. Their sum stays within 0.25, so the
  // flicker lies between 0.5 and 1 after the intro.
  const float unrest = 0.12f * sin(11.3f * t) + 0.08f * sin(23.7f * t + 1.1f) + 0.05f * sin(37.1f * t + 2.3f);
  const float flicker = Lerp(Steady, 0.75f + unrest, view.Ease);
  // Peaks at 1.35 after 0.6 seconds and is back at 1 after 1.05.
  const float flare = 1 + 0.35f * sin(Pi * Clamp01((t - 0.15f) / 0.9f));  // the torch is lit as the picture appears

  // At 0.25 seconds the step is 3, which shows frame 5.
  _flame->Show(_flameFrames.at(FlameOrder[size_t(FramesPerSecond * t) % std::size(FlameOrder)]));
  const float size = (1 + 0.05f * sin(17 * t)) * flare, stretch = 1 + 0.3f * Smooth(2 * view.Fly);
  _flame->Tf().SetLocalScale({size, size * stretch, 1});
  // Flicker starts at Steady, so dividing by it makes the glow begin at the alpha set in the
  // scene.
  SetAlpha(*_flameGlow, flare * flicker * _flameGlowAlpha / Steady);
  SetAlpha(*_wallGlow, (1 + 0.5f * (flare - 1)) * flicker * _wallGlowAlpha / Steady);

  // No new embers appear during the flight, but those in the air keep moving.
  if (view.Fly < 0 && t > 0.2f) _motes.SpawnEmbers(_flame->Area(), seconds * flare, view.Unit);
  _motes.MoveEmbers(seconds, view.Unit);
  _motes.MoveDust(_flame->Area(), t, view.Unit, view.Ease * flicker);
}

void DungeonGateSplash::MoveEyes(const View& view) {
  constexpr float BlinkSeconds = 0.18f;
  const float glare = Smooth((view.Fly - 0.25f) / 0.35f), size = 1 + 0.15f * glare;
  for (size_t i = 0; i < _eyes.size(); ++i) {
    Eye& eye = _eyes[i];
    if (_time >= eye.NextBlink) {
      eye.BlinkAt = _time;
      eye.NextBlink = _time + Random::Float(2.5f, 6.5f);
    }
    const float blink = (_time - eye.BlinkAt) / BlinkSeconds;
    // Halfway through a blink the eye is narrowed to 0.05. The next blink is at least 2.5 seconds
    // away, so blinks never overlap.
    const float open = eye.BlinkAt >= 0 && blink < 1 ? std::max(0.05f, 1 - sin(Pi * blink)) : 1;
    // The offset for each index keeps the eyes from pulsing in step.
    const float pulse = 0.8f + 0.2f * sin(1.7f * _time + 1.9f * float(i));
    eye.Transform->SetLocalScale({size, size * open, 1});
    SetAlpha(*eye.Image, Lerp(1, pulse, view.Ease));
    SetAlpha(*eye.Glow, glare * pulse);
  }
}

void DungeonGateSplash::DriftMist(UiRawImage& mist, float speed, float unit) const {
  const Rect uv = mist.Uv();
  // The divisor is the width of the whole texture on screen. If an area 1000 wide shows half the
  // texture, that is 2000, and at speed 40 and unit 1 the mist repeats after 50 seconds.
  const float left = Repeat(_time * speed * unit / (mist.Area().Size().X / uv.Width()), 1);
  mist.SetUv({{left, uv.Min.Y}, {left + uv.Width(), uv.Max.Y}});
}

void DungeonGateSplash::CloseIn(float fly) {
  _tunnel->SetAlpha(0.9f * Smooth((fly - 0.3f) / 0.45f));
  SetAlpha(*_vignette, Lerp(_vignetteAlpha, 1, Smooth(fly / 0.9f)));
  if (fly > 0) {
    const float gone = Smooth(4 * fly);
    SetAlpha(*_title, 1 - gone);
    _title->Tf().SetLocalScale(Vec3::One * (1 + 0.1f * gone));
  }
  // Set to exactly 1 at the end, since the rounded formula might leave a trace of the picture
  // visible.
  SetAlpha(*_black, fly >= 1 ? 1 : std::pow(Smooth((fly - 0.55f) / 0.45f), 1.2f));
}

void DungeonGateSplash::Describe(Fields& f) {
  constexpr Fill Needed = Fill::Required;
  f("stage", _stage, Needed);
  f("back", _back);
  f("mid", _mid);
  f("hero", _hero);
  f("front", _front);
  f("floor", _floor, Needed);
  f("eyes", _eyes);
  f("tunnel", _tunnel, Needed);
  f("heroBody", _heroBody, Needed);
  f("blade", _blade, Needed);
  f("flame", _flame, Needed);
  f("flameFrames", _flameFrames);
  f("flameGlow", _flameGlow, Needed);
  f("wallGlow", _wallGlow, Needed);
  f("mistBack", _mistBack, Needed);
  f("mistFront", _mistFront, Needed);
  f("vignette", _vignette, Needed);
  f("title", _title, Needed);
  f("black", _black, Needed);
  _motes.Describe(f);
  f("sway", _sway);
  f("swayPeriod", _swayPeriod);
  f("idleDolly", _idleDolly);
  f("tilt", _tilt);
  f("intro", _intro);
  f("minShow", _minShow);
  f("flyDuration", _flyDuration);
  f("endDolly", _endDolly);
  f("pullback", _pullback);
}

void DungeonGateSplash::Validate(Checker& check) const {
  // BurnTorch looks frames up with the indices 0 to 7, and at() throws if the list is shorter.
  check.Expect(_flameFrames.size() == std::size(FlameOrder), "needs eight frames of the flame");
}
