/*
 * Turns an item's modifiers and corruption into JSON and back. Capture sorts modifiers and values
 * by key, so the text doesn't depend on the order in which the item holds them. Restore has
 * ReadWhole parse and check everything before it touches the item, so a damaged text can't leave
 * it half changed. The field names in the Describe methods are part of the saved format.
 */
#include "game/items/seals/seal_snapshot.hpp"

#include <algorithm>
#include <optional>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace SealSnapshot {
namespace {
bool CanBeKey(const std::string& key) { return !key.empty() && !key.contains('.'); }

struct ModifierState {
  std::string Key;
  bool IsLocked = false;
  std::vector<std::string> Names;
  std::vector<float> Values;  // one for each name

  bool IsWhole() const {
    // The lock has a field of its own in the snapshot, so a value of that name is refused.
    auto namesValue = [](const std::string& name) { return CanBeKey(name) && name != "IsLocked"; };
    // Restore reads Values at the positions of Names, so with fewer values it would read past the
    // end.
    return CanBeKey(Key) && Names.size() == Values.size() && std::ranges::all_of(Names, namesValue);
  }
  void Describe(Fields& f) {
    f("Key", Key);
    f("IsLocked", IsLocked);
    f("Names", Names);
    f("Values", Values);
  }
};

struct State {
  float Corruption = 0;
  std::vector<ModifierState> Modifiers;

  void Describe(Fields& f) {
    f("Corruption", Corruption);
    f("Modifiers", Modifiers);
  }
};

template <class T> std::vector<T*> ByKeys(const ItemsContainer<T>& section) {
  std::vector<T*> sorted;
  for (auto& item : section.Items()) sorted.push_back(&item);
  std::ranges::sort(sorted, {}, [](T* item) { return std::string_view(item->Key()); });
  return sorted;
}

std::optional<State> ReadWhole(std::string_view snapshot) {
  try {
    State state = ReadJson<State>(snapshot);
    // A text that parses but breaks these rules takes the same way out as one that doesn't parse:
    // a warning and no state.
    if (std::ranges::all_of(state.Modifiers, &ModifierState::IsWhole)) return state;
  } catch (const std::runtime_error&) {}
  Log::Warning("[Seals] a damaged snapshot is not restored");
  return std::nullopt;
}
}  // namespace

std::string Capture(const IInventoryItem& item) {
  State state;
  if (const auto corruption = item.Corruption()) state.Corruption = *corruption;
  if (const auto modifiers = item.Modifiers())
    for (const Modifier* modifier : ByKeys(*modifiers)) {
      ModifierState& kept = state.Modifiers.emplace_back(std::string(modifier->Key()), modifier->IsLocked.Value());
      for (const auto* value : ByKeys(*modifier)) {
        kept.Names.emplace_back(value->Key());
        kept.Values.push_back(value->Value());
      }
    }
  return WriteJson(state);
}

void Restore(IInventoryItem& item, std::string_view snapshot) {
  const auto modifiers = item.Modifiers();
  // An empty text means that there is nothing to restore, so it causes no warning.
  if (snapshot.empty() || !modifiers) return;
  const auto state = ReadWhole(snapshot);
  if (!state) return;

  // Without this, modifiers added since the capture would remain, as the loop only writes those in
  // the snapshot.
  modifiers->ClearItems();
  for (auto& kept : state->Modifiers) {
    Modifier& modifier = (*modifiers)[kept.Key];
    modifier.IsLocked = kept.IsLocked;
    for (size_t i = 0; i < kept.Names.size(); ++i) modifier[kept.Names[i]] = kept.Values[i];
  }
  if (const auto corruption = item.Corruption()) *corruption = state->Corruption;
}
}  // namespace SealSnapshot
