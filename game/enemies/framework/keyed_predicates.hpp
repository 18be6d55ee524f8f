// Conditions that mechanics add to a shared rule, each under a key of its own.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "game/core/source_key.hpp"

// Predicates are called in the order in which they were added, until one decides. A predicate that throws, or whose
// owner is destroyed, is skipped.
template <class... A> class KeyedPredicates {
 public:
  using Predicate = Callback<bool(A...)>;

  void Set(SourceKey key, Predicate predicate) { _all[key] = std::move(predicate); }
  bool Remove(SourceKey key) { return _all.Remove(key); }
  bool Has(SourceKey key) const { return _all.Has(key); }
  bool IsEmpty() const { return _all.IsEmpty(); }
  void Clear() { _all.Clear(); }

  bool Any(A... a) const { return AnyAnswers(true, a...); }
  bool All(A... a) const { return !AnyAnswers(false, a...); }

 private:
  bool AnyAnswers(bool wanted, A... a) const {
    bool found = false;
    for (auto& entry : _all) {
      if (entry.Value) Guarded(entry.Value.Owner(), [&] { found = entry.Value(a...) == wanted; });
      if (found) break;
    }
    return found;
  }

  Table<SourceKey, Predicate> _all;
};
