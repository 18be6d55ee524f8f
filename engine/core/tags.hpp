// Values that travel with a hit, for example, and are found by their type.
#pragma once
#include <initializer_list>
#include <vector>

#include "engine/core/shared.hpp"

// Holds one of three things: a value, which copies share; a Shared, which it keeps alive; or any other Entity, to which
// it refers weakly. A value of an empty type allocates nothing.
class Any {
  template <class V> struct Box final : Shared {
    V Value;
    explicit Box(V v) : Value(std::move(v)) {}
  };
  template <class V> static inline constinit char KindOf = 0;  // its address stands for the type
  template <class V> static inline V Mark{};
  const char* _kind = nullptr;  // the type of a value; null for objects
  void* _value = nullptr;
  Ref<Entity> _entity;
  Ptr<Shared> _held;

 public:
  Any(std::nullptr_t = nullptr) {}
  template <class T> Any(T* e) : _entity(Detail::Behind<Entity>(e)), _held(::As<Shared>(_entity.Get())) {}
  template <class T> Any(Ref<T> r) : Any(r.Get()) {}
  template <class T> Any(const Ptr<T>& p) : Any(p.Get()) {}
  template <class V>
  requires(!std::is_pointer_v<V>) Any(V v) : _kind(&KindOf<V>) {
    if constexpr (std::is_empty_v<V>) {
      _value = &Mark<V>;
    } else {
      auto box = Make<Box<V>>(std::move(v));
      _value = &box->Value;
      _held = box;
    }
  }
  template <class T> T* As() const {  // an object by any of its bases, a value only by its exact type; otherwise null
    if (_kind == &KindOf<std::remove_const_t<T>>) return static_cast<T*>(_value);
    if constexpr (std::is_polymorphic_v<T>) return ::As<T>(_entity.Get());
    return nullptr;
  }
};

// A list of values of any types. Get returns the first one of a type.
class Tags {
  static constexpr size_t UsualCount = 8;
  std::vector<Any> _all;

 public:
  Tags() = default;
  Tags(std::initializer_list<Any> all) : _all(all) {}

  void Add(Any a) {
    if (_all.empty()) _all.reserve(UsualCount);
    _all.push_back(std::move(a));
  }
  void AddAll(const Tags& others) {
    for (auto& a : others._all) Add(a);
  }
  template <class T> void Replace(T value) {  // replaces the first value of this type, or adds the new one at the end
    for (auto& a : _all)
      if (a.As<T>()) {
        a = Any(std::move(value));
        return;
      }
    Add(std::move(value));
  }
  void Clear() { _all.clear(); }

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
  bool IsEmpty() const { return _all.empty(); }
  const std::vector<Any>& AllData() const { return _all; }
};
