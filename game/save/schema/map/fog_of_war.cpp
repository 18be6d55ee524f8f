/*
 * Keeps explored positions both as saved text and as a set parsed from it on first use. A new
 * position goes into the set at once and into a batch, which is appended to the text after a delay
 * or by SaveImmediately. FogOfWarV3 adds rectangles, and its CompressPositions has a worker merge
 * a copy of the cells into them, then replaces both texts. Clearing the cache in the meantime
 * makes it discard the result.
 */
#include "game/save/schema/map/fog_of_war.hpp"

#include "engine/core/wait.hpp"
#include "engine/core/workers.hpp"
#include "game/save/schema/map/fog_compression.hpp"

namespace {
constexpr int FarthestPosition = 30'000;  // no world is this large: a greater number means damaged data

// Moves the next part that isn't empty from `rest` to `part`. Returns false if there is none.
bool TryReadNext(std::string_view& rest, char separator, std::string_view& part) {
  // When only separators are left, find_first_not_of returns npos, which std::min cuts down to the
  // size. Leading and doubled separators are skipped, so a stray comma in the text does no harm.
  rest.remove_prefix(std::min(rest.find_first_not_of(separator), rest.size()));
  part = rest.substr(0, rest.find(separator));
  rest.remove_prefix(part.size());
  return !part.empty();
}

// Reads a text like "1_2" or "1_2_3_4". Returns false unless it has exactly as many valid numbers as `numbers`.
bool TryParseNumbers(std::string_view entry, std::span<int> numbers) {
  size_t count = 0;
  for (std::string_view part; TryReadNext(entry, '_', part); ++count) {
    // A number too many becomes nullopt, so nothing is written past the end of the span.
    const auto number = count < numbers.size() ? ParseInt(part) : std::nullopt;
    if (!number || *number < -FarthestPosition || *number > FarthestPosition) return false;
    numbers[count] = *number;
  }
  return count == numbers.size();
}

CellSet CellsOf(std::string_view text) {
  CellSet cells;
  int n[2];
  for (std::string_view entry; TryReadNext(text, ',', entry);)
    if (TryParseNumbers(entry, n)) cells.Add({n[0], n[1]});
  return cells;
}

std::vector<RectInt> RectsOf(std::string_view text) {
  std::vector<RectInt> rects;
  int n[4];
  for (std::string_view entry; TryReadNext(text, ',', entry);)
    if (TryParseNumbers(entry, n)) rects.push_back({{n[0], n[1]}, {n[2], n[3]}});
  return rects;
}

std::string ToText(const std::vector<RectInt>& rects) {
  std::string text;
  for (auto& [min, max] : rects)
    fmt::format_to(std::back_inserter(text), "{}{}_{}_{}_{}", text.empty() ? "" : ",", min.X, min.Y, max.X, max.Y);
  return text;
}
}  // namespace

VisitedPositions::VisitedPositions(PropertiesContainer* parent, MemberKey key)
    : PropertiesContainer(parent, key), Entity(&Home()) {
  Changed.Add(this, [this] { ClearCache(); });  // the saved text was replaced, as by loading a save
}

CellSet& VisitedPositions::Positions() const {
  if (!_positions) _positions = CellsOf(PositionsArrayJson.Value());
  return *_positions;
}

void VisitedPositions::ClearCache() {
  _positions.reset();
  _positionsToSave.clear();
  // A wait that is still running then writes nothing when it ends, unless a new position has been
  // scheduled by then.
  _scheduled = false;
}

void VisitedPositions::Add(Vec2Int position) {
  if (!Positions().Add(position)) return;
  _positionsToSave.push_back(position);
  // The first position starts the wait, and those that follow before it ends join the same batch.
  if (!std::exchange(_scheduled, true)) SavePositionsJsonDelayed().Detach();
}

Task<> VisitedPositions::SavePositionsJsonDelayed() {
  co_await Wait::Seconds(5, this, Clock::Unscaled);
  if (_scheduled) AppendToText();
}

void VisitedPositions::SaveImmediately() {
  AppendToText();
  // The flag remembers earlier batches too, so the savers are told even if the delayed write has
  // left nothing to append now.
  if (std::exchange(_areSaversBehind, false)) RaiseChangedAbove(*this);
}

void VisitedPositions::AppendToText() {
  _scheduled = false;
  _areSaversBehind |= !_positionsToSave.empty();
  // A change event would reach the handler from the constructor and throw away the parsed cells
  // after each batch.
  PositionsArrayJson.EditWithoutNotify([&](std::string& text) {
    // Separates the batch from the text before it. The loop leaves out its own comma where the
    // text already ends with one.
    text += ',';
    for (auto [x, y] : std::exchange(_positionsToSave, {}))
      fmt::format_to(std::back_inserter(text), "{}{}_{}", text.back() == ',' ? "" : ",", x, y);
  });
}

const std::vector<RectInt>& FogOfWarV3::AllRects() const {
  if (!_rects) _rects = RectsOf(RectsArrayJson.Value());
  return *_rects;
}

void FogOfWarV3::ClearCache() {
  VisitedPositions::ClearCache();
  _rects.reset();
  // Tells a running CompressPositions that its copy of the cells is out of date.
  ++_timesCleared;
}

Vec2Int FogOfWarV3::WorldToCellPosition(Vec3 position) {
  // Rounds to the nearest cell, so a cell is centred on its world position: X = 7 gives cell 2,
  // whose centre is at 6.
  return {int(std::lrint(position.X / CellSize)), int(std::lrint(position.Z / CellSize))};
}

Task<> FogOfWarV3::CompressPositions() {
  while (_isCompressing) co_await Wait::NextFrame(this);
  if (Positions().IsEmpty()) {
    PositionsArrayJson.RestoreToDefaultValue();
    co_return;
  }
  _isCompressing = true;
  // Resets the flag on each way out, or later calls would wait forever.
  Finally done{[&] { _isCompressing = false; }};
  const int timesCleared = _timesCleared;
  // The worker gets copies, so the hero can go on exploring while it runs.
  const CellSet cells = Positions();
  auto rects = co_await Workers::Run([cells, rects = AllRects()] { return FogCompression::Compress(cells, rects); });
  if (timesCleared != _timesCleared) co_return;  // another save may have been loaded
  // What remains are the cells visited while the worker ran. They must be taken out before
  // ClearCache, which drops the set and the batch.
  Positions().Remove(cells);
  const std::vector<Vec2Int> visitedMeanwhile = Positions().Cells();

  RectsArrayJson.SetValueWithoutNotify(ToText(rects));
  PositionsArrayJson.RestoreToDefaultValue();
  ClearCache();
  // Must come after ClearCache, which resets _rects. It saves parsing the text that was just
  // written.
  _rects = std::move(rects);
  // Adding them again also puts them into a new batch, as the text no longer has them.
  for (Vec2Int cell : visitedMeanwhile) AddCellPosition(cell);
}
