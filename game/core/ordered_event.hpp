// An event whose handlers change one record in turn. Whoever changes it comes before whoever reads it, whatever was put
// on first, and a load changes nothing about that.
#pragma once
#include <algorithm>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/core/event.hpp"

enum class HandlerPlace : uint8_t {
  Swap,      // makes something else of it: another weapon, another move, no hit at all
  Add,       // so much on top
  Multiply,  // by a factor
  Judge,     // reads what has come of it
};

// `attacker.AttackStarting.Add(HandlerPlace::Judge, this, &Power::OnAttack)`. Factors round one after another, so those
// of one place have an order as well: that of their names, which is the owner's class unless it serves several powers.
template <class... A> class OrderedEvent {
 public:
  template <class O, class F> void Add(HandlerPlace place, O* owner, F handler, std::string_view name = {}) {
    Entry added{place, std::string(name.empty() ? typeid(*owner).name() : name), Handler(owner, std::move(handler))};
    std::erase_if(_entries, [](const Entry& entry) { return !entry.Run; });
    _entries.insert(std::ranges::upper_bound(_entries, added, &IsBefore), std::move(added));
    _event = {};
    for (const Entry& entry : _entries) _event.Add(entry.Run);
  }

  void Raise(A... a) const { _event.Raise(a...); }
  void RaiseGuarded(A... a) const { _event.RaiseGuarded(a...); }
  void RaiseLogged(A... a) const { _event.RaiseLogged(a...); }

 private:
  using Handler = Callback<void(A...)>;
  struct Entry {
    HandlerPlace Place;
    std::string Name;
    Handler Run;
  };
  static bool IsBefore(const Entry& a, const Entry& b) {
    return a.Place != b.Place ? a.Place < b.Place : a.Name < b.Name;
  }

  std::vector<Entry> _entries;
  Event<A...> _event;
};
