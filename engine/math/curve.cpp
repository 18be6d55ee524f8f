/*
 * Evaluates curves as cubic pieces between keys, and reads and writes them. A time outside the
 * keys is first folded back into their range, then the two keys around it are blended. Straighten
 * ties both directions of the file format together: reading uses it to fill in missing slopes, and
 * writing leaves slopes out if it would restore the same ones.
 */
#include "engine/math/curve.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

namespace {
// Moves a time into the range of the keys. For PingPong with start 1 and length 4, time 7 is 6
// into a turn of 8, past the middle, so it becomes 1 + 8 - 6 = 3.
float Inside(float time, float start, float length, CurveEnd end) {
  if (end == CurveEnd::Hold || length <= 0) return std::clamp(time, start, start + length);
  float turn = Repeat(time - start, end == CurveEnd::PingPong ? length * 2 : length);
  return start + (turn > length ? length * 2 - turn : turn);
}

// Two keys at the same time are a step, whose slope counts as 0 instead of dividing by 0.
float SlopeBetween(const CurveKey& a, const CurveKey& b) {
  return b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;
}

// Leaves the first key's SlopeIn and the last key's SlopeOut as they are; evaluation between keys
// doesn't use them.
void Straighten(std::vector<CurveKey>& keys) {
  for (size_t i = 1; i < keys.size(); ++i) keys[i - 1].SlopeOut = keys[i].SlopeIn = SlopeBetween(keys[i - 1], keys[i]);
}
}  // namespace

float Curve::operator()(float time) const {
  if (Keys.empty()) return 0;
  float start = StartTime(), end = EndTime();
  if (time < start || time > end) time = Inside(time, start, end - start, time < start ? Before : After);
  // Finds the first key later than the time, so at a step the second of its keys applies. It also
  // ensures a.Time <= time < b.Time below, so length isn't 0.
  auto next = std::ranges::upper_bound(Keys, time, {}, &CurveKey::Time);
  if (next == Keys.begin()) return next->Value;
  if (next == Keys.end()) return Keys.back().Value;
  const CurveKey &a = next[-1], &b = *next;
  float length = b.Time - a.Time, t = (time - a.Time) / length, u = 1 - t;
  // Slopes are per unit of time, while t runs from 0 to 1, hence the factor length. From 0 to 10
  // with slopes of 0, t = 0.25 gives 0.0625 * 2.5 * 10 = 1.5625.
  return u * u * (1 + 2 * t) * a.Value + t * t * (1 + 2 * u) * b.Value +
         t * u * length * (u * a.SlopeOut - t * b.SlopeIn);
}

Curve Curve::Straight(std::span<const Vec2> points) {
  Curve curve;
  for (Vec2 point : points) curve.Keys.push_back({point.X, point.Y});
  Straighten(curve.Keys);
  return curve;
}
Curve Curve::Linear(float startTime, float start, float endTime, float end) {
  return Straight(std::array{Vec2{startTime, start}, Vec2{endTime, end}});
}
Curve Curve::Constant(float value, float startTime, float endTime) { return Linear(startTime, value, endTime, value); }

namespace {
struct CurveKeys {
  std::vector<CurveKey> All;
};
void ReadValue(CurveKeys& to, const JsonNode& from, DataReader& reader) {
  std::vector<CurveKey> keys;
  size_t numbers = 0;  // of each key
  reader.ReadItems(from, [&](size_t, const JsonNode& item) {
    std::vector<float> key;
    reader.Read(key, item);
    if (key.size() != 2 && key.size() != 4)
      return reader.Expected("[time, value] or [time, value, slope before, slope after]");
    // Whether to straighten is decided once for the whole list, so long and short keys can't mix.
    if (numbers && numbers != key.size()) return reader.Expected("as long as the one before");
    if (!keys.empty() && key[0] < keys.back().Time) return reader.Expected("later than the one before");
    numbers = key.size();
    // Slopes that weren't given are 0 until Straighten runs after the last key.
    key.resize(4);
    keys.push_back({key[0], key[1], key[2], key[3]});
  });
  if (numbers == 2) Straighten(keys);
  to.All = std::move(keys);
}
void WriteValue(const CurveKeys& from, DataWriter& writer) {
  std::vector<CurveKey> straight = from.All;
  // The outermost slopes must be 0 here, as they are after reading short keys; otherwise leaving
  // them out would lose them.
  for (auto& key : straight) key.SlopeIn = key.SlopeOut = 0;
  Straighten(straight);
  writer.Json.BeginList();
  for (auto& key : from.All) {
    writer.Json.BeginList().Value(key.Time).Value(key.Value);
    if (straight != from.All) writer.Json.Value(key.SlopeIn).Value(key.SlopeOut);
    writer.Json.EndList();
  }
  writer.Json.EndList();
}

struct WholeCurve {
  CurveKeys Keys;
  CurveEnd Before = CurveEnd::Hold, After = CurveEnd::Hold;
  void Describe(Fields& f) { f("keys", Keys), f("before", Before), f("after", After); }
};
}  // namespace

void ReadValue(Curve& to, const JsonNode& from, DataReader& reader) {
  // Makes two keys, at 0 and 1, so `2` is written back as `[[0, 2], [1, 2]]`.
  if (auto number = from.Number()) return void(to = Curve::Constant(float(*number)));
  WholeCurve read;
  from.Kind() == JsonKind::Object ? reader.Read(read, from) : reader.Read(read.Keys, from);
  to = {std::move(read.Keys.All), read.Before, read.After};
}

void WriteValue(const Curve& from, DataWriter& writer) {
  WholeCurve written{{from.Keys}, from.Before, from.After};
  bool isPlain = from.Before == CurveEnd::Hold && from.After == CurveEnd::Hold;
  isPlain ? writer.Write(written.Keys) : writer.Write(written);
}
