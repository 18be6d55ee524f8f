// What travels with a hit, an item or a request, found by its type.
#pragma once
#include <vector>

#include "engine/core/shared.hpp"

// A value, a Shared, which it holds, or any other Entity, which it doesn't: that reads none once it is dead.
class Any {
  template <class V> struct Box final : Shared {
    V Value;
    explicit Box(V v) : Value(std::move(v)) {}
  };
  Ref<Entity> _entity;
  Ptr<Shared> _held;

 public:
  Any(std::nullptr_t = nullptr) {}
  template <class T> Any(T* e) : _entity(Detail::Behind<Entity>(e)), _held(::As<Shared>(_entity.Get())) {}
  template <class T> Any(Ref<T> r) : Any(r.Get()) {}
  template <class T> Any(const Ptr<T>& p) : Any(p.Get()) {}
  template <class V>
    requires(!std::is_pointer_v<V>)
  Any(V v) : Any(Make<Box<V>>(std::move(v)).Get()) {}
  template <class T> T* As() const {  // the object by any base or interface, or a value of just this type
    Entity* e = _entity.Get();
    if constexpr (std::is_polymorphic_v<T>)
      if (T* t = ::As<T>(e)) return t;
    if constexpr (std::is_copy_constructible_v<T>)
      if (auto* b = ::As<Box<T>>(e)) return &b->Value;
    return nullptr;
  }
};

// What travels with a hit, an item or a request, found by its type.
class Tags {
  std::vector<Any> _all;

 public:
  void Add(Any a) { _all.push_back(std::move(a)); }
  template <class T> T* Get() const {
    for (auto& a : _all)
      if (T* t = a.As<T>()) return t;
    return nullptr;
  }
  template <class T> bool Has() const { return Get<T>(); }
  template <class T> bool Has(const T& value) const {
    T* t = Get<T>();
    return t && *t == value;
  }
};
