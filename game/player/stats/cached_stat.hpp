// A number of the hero that is computed when it is read, and kept until something that it is made of changes.
#pragma once
#include <initializer_list>

#include "engine/core/event.hpp"

// What cached stats depend on: another stat or, by itself, a name for a group of inputs such as "all gear".
class ICachedStat : public Entity {
 public:
  explicit ICachedStat(const Entity* owner, std::initializer_list<ICachedStat*> dependencies = {}) : Entity(owner) {
    for (ICachedStat* dependency : dependencies) SetDirtyOn(dependency->BecameDirty);
  }

  Event<> BecameDirty;  // at every invalidation, also of what was dirty already

  void SetDirty() {
    _isDirty = true;
    BecameDirty.Raise();
  }
  // Such as the ValueChanged of a saved property. It ends with the owner.
  template <class... A> void SetDirtyOn(Event<A...>& change) {
    change.Add(this, [this](const A&...) { SetDirty(); });
  }

 protected:
  mutable bool _isDirty = true;
};

// Invalidation is pushed through all dependants at once; computing waits for a reader.
template <class T> class CachedStat : public ICachedStat {
 public:
  template <class F>
  CachedStat(const Entity* owner, F calculator, std::initializer_list<ICachedStat*> dependencies = {})
      : ICachedStat(owner, dependencies), _calculator(this, std::move(calculator)) {}

  const T& Value() const {
    // Clean first: what changes while the calculator runs leaves the stat dirty.
    if (std::exchange(_isDirty, false) && _calculator) _value = _calculator();
    return _value;
  }
  operator const T&() const { return Value(); }

 private:
  Callback<T()> _calculator;
  mutable T _value{};
};
