/*
 * Turns the referenced definitions into specs for the picker, a lookup by id and a hash of their
 * content. Pool and Known build their results at first use and keep them until OnLoaded drops
 * both, so a definition changed in between doesn't show in them. ContentHash keeps nothing and
 * reads the definitions at each call.
 */
#include "game/dungeons/objectives/dungeon_objective_pool.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/logic/hash64.hpp"

REGISTER_TYPE(DungeonObjectivePool);

namespace {
// A missing single definition becomes nullopt, whereas SpecsOf leaves missing ones out of its
// list.
std::optional<ObjectiveSpec> SpecOf(const Ptr<DungeonObjectiveDefinition>& definition) {
  return definition ? std::optional(definition->ToSpec()) : std::nullopt;
}

std::vector<ObjectiveSpec> SpecsOf(const std::vector<Ptr<DungeonObjectiveDefinition>>& definitions) {
  std::vector<ObjectiveSpec> specs;
  for (const auto& definition : definitions)
    if (definition) specs.push_back(definition->ToSpec());
  return specs;
}
}  // namespace

// The reference holds until OnLoaded resets the cache.
const ObjectivePool& DungeonObjectivePool::Pool() const {
  if (!_pool)
    _pool = {.Clear = SpecOf(_clear),
             .Easy = SpecsOf(_easy),
             .FallbackEasy = SpecOf(_fallbackEasy),
             .Exploration = SpecsOf(_exploration),
             .Trial = SpecsOf(_trial),
             .FallbackExploration = SpecOf(_fallbackExploration),
             .FallbackTrial = SpecOf(_fallbackTrial)};
  return *_pool;
}

// If two objectives have the same id, the later one counts.
const DungeonObjectivePool::ById& DungeonObjectivePool::Known() const {
  if (_byId) return *_byId;
  _byId.emplace();
  auto note = [&](const Definition& definition) {
    if (definition && !definition->Id().empty()) (*_byId)[definition->Id()] = definition;
  };
  // The order decides which duplicate wins: if an easy objective and a trial share an id, Find
  // returns the trial, as trials are noted last.
  note(_clear);
  note(_fallbackEasy);
  std::ranges::for_each(_easy, note);
  note(_fallbackExploration);
  note(_fallbackTrial);
  std::ranges::for_each(_exploration, note);
  std::ranges::for_each(_trial, note);
  return *_byId;
}

Ref<const DungeonObjectiveDefinition> DungeonObjectivePool::Find(std::string_view id) const {
  if (id.empty()) return nullptr;
  const auto found = Known().find(id);
  return found == Known().end() ? nullptr : found->second;
}

std::vector<std::string> DungeonObjectivePool::Ids() const {
  std::vector<std::string> ids;
  for (const auto& [id, definition] : Known()) ids.push_back(id);
  return ids;
}

std::string DungeonObjectivePool::ContentHash() const {
  std::string text = Assets::ToText(*this);
  // Adds each definition's own text, so an edit inside one changes the hash too. A missing one
  // adds "-" and thus still counts.
  auto add = [&](const Definition& definition) { text += "\n" + (definition ? Assets::ToText(*definition) : "-"); };
  for (const auto* single : {&_clear, &_fallbackEasy, &_fallbackExploration, &_fallbackTrial}) add(*single);
  for (const auto* list : {&_easy, &_exploration, &_trial}) std::ranges::for_each(*list, add);
  // Pads to 16 hex digits, so a hash of 255 reads 00000000000000ff.
  return fmt::format("{:016x}", Hash64::Fnv1a(text));
}

void DungeonObjectivePool::OnLoaded() {
  // Both caches derive from the fields just loaded and would otherwise keep the old definitions.
  _pool.reset();
  _byId.reset();
}

void DungeonObjectivePool::Describe(Fields& f) {
  f("clear", _clear, Fill::Required);
  f("easy", _easy);
  f("fallbackEasy", _fallbackEasy);
  f("exploration", _exploration);
  f("trial", _trial);
  f("fallbackExploration", _fallbackExploration);
  f("fallbackTrial", _fallbackTrial);
  f("blockKillWindowSeconds", BlockKillWindowSeconds);
  f("multikillWindowSeconds", MultikillWindowSeconds);
}
