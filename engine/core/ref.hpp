// Ref<T>: a weak reference to an entity or to an interface of one.
#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/core/cast.hpp"
#include "engine/core/entity.hpp"

// Something was used that is dead or was never there. An error like any other, unless the user is dead too.
struct DeadObject : std::runtime_error {
  explicit DeadObject(std::string_view type) : runtime_error("no living " + std::string(type)) {}
  template <class T> [[noreturn, gnu::cold]] static void Throw() { throw DeadObject(Detail::NameOf<T>()); }
};

// A weak reference to an Entity, an interface or a plain member of one; T may be only declared. Once the object is dead
// it reads none and `->` throws DeadObject. `==` is identity, also of the dead; `== nullptr` means none or dead.
template <class T> class Ref {
  uintptr_t _address = 0;  // a number, so that a closure with a Ref isn't taken for one with a pointer
  uint64_t _id = 0;

 public:
  Ref(std::nullptr_t = nullptr) {}
  template <class U>
    requires(Detail::LeadsTo<U, T>())
  Ref(U* p) : _address(uintptr_t(static_cast<T*>(p))), _id(p ? Detail::Behind<const Entity>(p)->Id() : 0) {}
  template <class U>
    requires(Detail::LeadsTo<U, T>())
  Ref(Ref<U> r) : _address(uintptr_t(static_cast<T*>(r.Get()))), _id(r.Id()) {}
  T* Get() const { return Entity::Lives(_id) ? reinterpret_cast<T*>(_address) : nullptr; }
  T* operator->() const {
    if (T* p = Get()) return p;
    DeadObject::Throw<T>();
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get(); }
  template <class U> Ref<U> As() const { return ::As<U>(Get()); }
  uint64_t Id() const { return _id; }
  friend bool operator==(Ref a, Ref b) {  // members share the id of their entity; of the dead the address may be lost
    return a._id == b._id && (a._address == b._address || !a._address || !b._address);
  }
  friend bool operator==(Ref a, std::nullptr_t) { return !a; }
};

template <class T> struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const noexcept { return ref.Id(); }
};
