/*
 * Draws a bolt as several ribbons through one jagged path and dims them until it ends. Strike()
 * stores the ends and the start time; OnFrame() then derives the brightness from the age and asks
 * Shape() for a new random path whenever the flicker interval has passed. Stop() only disables the
 * lines, so the same object can strike again.
 */
#include "game/mechanics/effects/lightning_line.hpp"

#include "engine/core/random.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/line_renderer.hpp"

REGISTER_TYPE(LightningLine);

void LightningLine::Describe(Fields& f) {
  f("lines", _lines);
  f("points", _points);
  f("jitter", _jitter);
  f("flickerInterval", _flickerInterval);
  f("life", _life);
  f("fadeFrom", _fadeFrom);
}

void LightningLine::Validate(Checker& check) const {
  // One point would make Shape() divide by zero, and OnFrame() divides by the life.
  check.Expect(_points >= 2, "has fewer than two points");
  check.Expect(_life > 0, "has no life");
  check.Expect(_fadeFrom < 1, "never fades");
}

// Keeps the template's colours before the first Fade() overwrites them. A missing line still gets
// an entry, so that `_colors` and `_lines` share their indices.
void LightningLine::Prepare() {
  if (!_colors.empty()) return;
  for (const auto line : _lines) {
    _colors.push_back(line ? Ends{line->Style.StartColor, line->Style.EndColor} : Ends{});
    if (!line) continue;
    line->SetInWorld(true);
    line->SetPointCount(size_t(_points));
  }
}

void LightningLine::Strike(Vec3 from, Vec3 to) {
  Prepare();
  _from = from;
  _to = to;
  _startedAt = Time::Now();
  _isStriking = true;
  for (const auto line : _lines)
    if (line) line->SetEnabled(true);
  Fade(1);
  Shape();
}

void LightningLine::Fade(float alpha) {
  for (size_t i = 0; i < _lines.size(); ++i) {
    if (!_lines[i]) continue;
    RibbonStyle& style = _lines[i]->Style;
    // Scaling the current colours instead would multiply each fade by the one before.
    style.StartColor = _colors[i].Start;
    style.EndColor = _colors[i].End;
    style.StartColor.A *= alpha;
    style.EndColor.A *= alpha;
  }
}

void LightningLine::Shape() {
  constexpr float Parallel = 1e-6f, RiseShare = 0.6f;
  _nextFlicker = Time::Now() + _flickerInterval;
  const Vec3 way = _to - _from, across = Cross(way, Vec3::Up);
  // A vertical bolt has no cross product with Up, so Right takes its place.
  const Vec3 side = Normalized(LengthSquared(across) < Parallel ? Cross(way, Vec3::Right) : across);
  const Vec3 lift = Normalized(Cross(side, way));

  for (int i = 0; i < _points; ++i) {
    const float share = float(i) / float(_points - 1);
    Vec3 point = i == _points - 1 ? _to : _from + way * share;
    if (i > 0 && i < _points - 1) {
      // Zero at both ends and largest in the middle: a jitter of 0.2 allows about 0.2 m along
      // `side` and 0.12 m along `lift`.
      const float stray = std::sin(share * Pi) * _jitter;
      point += side * Random::Float(-stray, stray);
      point += lift * (Random::Float(-stray, stray) * RiseShare);
    }
    for (const auto line : _lines)
      if (line) line->SetPoint(size_t(i), point);
  }
}

void LightningLine::OnFrame() {
  if (!_isStriking) return;
  const float age = float(Time::Now() - _startedAt) / _life;
  if (age >= 1) {
    Stop();
    return;
  }
  // With `_fadeFrom` at 0.45, an age of 0.725 gives 1 - 0.275 / 0.55 = 0.5.
  Fade(age <= _fadeFrom ? 1 : 1 - (age - _fadeFrom) / (1 - _fadeFrom));
  if (_nextFlicker <= Time::Now()) Shape();
}

void LightningLine::Stop() {
  _isStriking = false;
  for (const auto line : _lines)
    if (line) line->SetEnabled(false);
}
