/*
 * Random advances one shared state through QuickRandom and derives ranges, points and rotations
 * from it; a RandomStream instead owns 55 words, mixed from its seed. The number and order of
 * draws are part of the results: an extra draw, or another test in a retry loop, shifts everything
 * that follows.
 */
#include "engine/core/random.hpp"

#include <cassert>
#include <limits>
#include <stdexcept>

#include "engine/core/main_thread.hpp"
#include "engine/core/quick_random.hpp"

uint32_t Random::Next() {
  assert(OnMainThread());
  return QuickRandom::Next(_state);
}

int Random::Int(int min, int max) {
  if (max <= min) return min;
  // Scales 32 random bits to the range without a division: for 10 to 20, a draw of 2^31 gives 2^31
  // * 10 >> 32 = 5, so 15.
  return int(min + int64_t(Next() * uint64_t(int64_t(max) - min) >> 32));
}
float Random::Float(float min, float max) {
  constexpr uint32_t steps = (1 << 24) - 1;  // as many as a float can distinguish
  return float(min + (double(max) - min) * (double(Next() >> 8) / steps));
}

// Draws points until one lies inside, instead of using sines: their last bits differ from machine to machine.
Vec2 Random::InCircle() {
  // Braces evaluate from left to right, so X gets the first draw with every compiler.
  for (;;)
    if (Vec2 point{Float(-1, 1), Float(-1, 1)}; LengthSquared(point) <= 1) return point;
}
Vec3 Random::InSphere() {
  for (;;)
    if (Vec3 point{Float(-1, 1), Float(-1, 1), Float(-1, 1)}; LengthSquared(point) <= 1) return point;
}
Vec3 Random::OnSphere() {
  // Points within 0.01 of the centre are drawn again, since too short a vector has no reliable
  // direction.
  for (;;)
    if (Vec3 point = InSphere(); LengthSquared(point) > 1e-4f) return Normalized(point);
}
Quat Random::Rotation() {
  for (;;) {
    Vec4 q{Float(-1, 1), Float(-1, 1), Float(-1, 1), Float(-1, 1)};
    if (float square = LengthSquared(q); square <= 1 && square > 1e-4f) return Normalized(Quat{q.X, q.Y, q.Z, q.W});
  }
}

namespace {
constexpr int32_t Limit = std::numeric_limits<int32_t>::max();
int32_t Difference(int32_t a, int32_t b) {  // may wrap around while the words are mixed
  int32_t difference = int32_t(uint32_t(a) - uint32_t(b));
  // Adds 2^31 - 1, not 2^31: 3 - 5 gives 2147483645.
  return difference < 0 ? int32_t(uint32_t(difference) + Limit) : difference;
}
}  // namespace

// Knuth's subtractive generator, with small differences that must stay: stored seeds rely on its numbers.
RandomStream::RandomStream(int32_t seed) {
  int32_t last = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? Limit : seed < 0 ? -seed : seed), word = 1;
  _words[54] = last;
  for (int i = 1; i < 55; ++i) {
    // 21 and 55 share no factor, so the places 20, 41, 7 and so on cover 0 to 53 once each; 54 is
    // filled above.
    int32_t& place = _words[21 * i % 55 - 1];
    place = word;
    word = Difference(last, word);
    last = place;
  }
  for (int pass = 0; pass < 4; ++pass)
    for (int i = 0; i < 55; ++i) _words[i] = Difference(_words[i], _words[(i + 31) % 55]);
}

int32_t RandomStream::Next() {
  // Both positions run from 1 to 55 and then start at 1 again, always keeping their distance.
  _first = _first % 55 + 1;
  _second = _second % 55 + 1;
  int32_t difference = int32_t(uint32_t(_words[_first - 1]) - uint32_t(_words[_second - 1]));
  // Leaves out 2^31 - 1 itself, which keeps Real below 1.
  if (difference == Limit) --difference;
  return _words[_first - 1] = difference < 0 ? difference + Limit : difference;
}
double RandomStream::Real() { return Next() * (1.0 / Limit); }

int32_t RandomStream::Int(int32_t min, int32_t max) {
  if (min > max) throw std::invalid_argument("min is greater than max");
  return int32_t(min + int64_t(Real() * double(int64_t(max) - min)));
}
