// An event that passes one record from handler to handler. Handlers that change the record run before those that judge
// the result, whichever was added first. So the order in which items are equipped or loaded makes no difference.
#pragma once
#include <algorithm>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/core/event.hpp"

enum class HandlerPlace : uint8_t {
  Swap,      // changes what happens: another weapon, another move, no hit at all
  Add,       // adds an amount
  Multiply,  // multiplies by a factor
  Judge,     // reacts to the result, and may still change it
};

// Example: `attacker.AttackStarting.Add(HandlerPlace::Judge, this, &Power::OnAttack)`. Handlers with the same place are
// sorted by name, since every multiplication rounds its result. By default the name is that of the owner's class; a
// class that serves several powers passes one for each.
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
