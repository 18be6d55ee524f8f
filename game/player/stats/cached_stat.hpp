// A stat of the hero that is computed when it is read, and cached until something that it depends on changes.
#pragma once
#include <initializer_list>

#include "engine/core/event.hpp"

// Something that cached stats depend on: another stat, or a group of inputs such as points and gear.
class ICachedStat : public Entity {
 public:
  explicit ICachedStat(const Entity* owner, std::initializer_list<ICachedStat*> dependencies = {}) : Entity(owner) {
    for (ICachedStat* dependency : dependencies) SetDirtyOn(dependency->BecameDirty);
  }

  Event<> BecameDirty;  // at every invalidation, even if it was dirty already

  void SetDirty() {
    _isDirty = true;
    BecameDirty.Raise();
  }
  // Marks this as dirty whenever `change` is raised, such as the ValueChanged of a saved property.
  template <class... A> void SetDirtyOn(Event<A...>& change) {
    change.Add(this, [this](const A&...) { SetDirty(); });
  }

 protected:
  mutable bool _isDirty = true;
};

// A change marks all dependent stats as dirty at once. A stat is computed when it is next read.
template <class T> class CachedStat : public ICachedStat {
 public:
  template <class F>
  CachedStat(const Entity* owner, F calculator, std::initializer_list<ICachedStat*> dependencies = {})
      : ICachedStat(owner, dependencies), _calculator(this, std::move(calculator)) {}

  const T& Value() const {
    // Marked as clean first, so that a change during the calculation leaves the stat dirty.
    if (std::exchange(_isDirty, false) && _calculator) _value = _calculator();
    return _value;
  }
  operator const T&() const { return Value(); }

 private:
  Callback<T()> _calculator;
  mutable T _value{};
};
