// Ref<T>: a weak reference to an entity or to an interface of one.
#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/core/cast.hpp"
#include "engine/core/entity.hpp"

// Thrown by `->` on an empty or dead Ref. It is logged like any other error, unless the object whose code ran into it
// is dead too, or the code was the clean-up of a Finally.
struct DeadObject : std::runtime_error {
  explicit DeadObject(std::string_view type) : runtime_error("no living " + std::string(type)) {}
  template <class T> [[noreturn, gnu::cold]] static void Throw() { throw DeadObject(Detail::NameOf<T>()); }
};

// A weak reference to an Entity, or to an interface or plain member of one; T may be incomplete. Once the object is
// dead the Ref is false and `->` throws DeadObject. `==` compares identity, even of dead objects; `== nullptr` is true
// if it is empty or dead.
template <class T> class Ref {
  uintptr_t _address = 0;  // not a pointer, since task.hpp refuses routines that capture pointers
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
  // An entity and its members share an id, so addresses are compared too. A Ref that was converted after its object had
  // died has no address.
  friend bool operator==(Ref a, Ref b) {
    return a._id == b._id && (a._address == b._address || !a._address || !b._address);
  }
  friend bool operator==(Ref a, std::nullptr_t) { return !a; }
};

template <class T> struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const noexcept { return ref.Id(); }
};
