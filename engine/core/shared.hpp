// Reference-counted objects, and Ptr<T>, which keeps them alive.
#pragma once
#include <cassert>
#include <cstdint>
#include <utility>

#include "engine/core/ref.hpp"

// An intrusive counting pointer: like shared_ptr, but without atomic operations.
template <class T> class Rc {
  T* _p;

 public:
  Rc(T* p = nullptr) : _p(p) {
    if (p) p->AddHolder();
  }
  Rc(const Rc& o) : Rc(o._p) {}
  Rc(Rc&& o) noexcept : _p(std::exchange(o._p, nullptr)) {}
  Rc& operator=(Rc o) noexcept {
    std::swap(_p, o._p);
    return *this;
  }
  ~Rc() {
    if (_p) _p->DropHolder();
  }
  T* operator->() const { return _p; }
  T& operator*() const { return *_p; }
  explicit operator bool() const { return _p; }
  friend bool operator==(const Rc&, const Rc&) = default;
};
struct Counted {
  uint32_t Holders = 0;
  void AddHolder() { ++Holders; }
  void DropHolder(this auto& self) {
    assert(OnMainThread());
    if (--self.Holders == 0) delete &self;
  }
};

// An entity that lives as long as some Ptr points to it. Only Make<T>() creates one.
class Shared : public Entity {
  template <class> friend class Rc;
  template <class T, class... A>
    requires std::is_base_of_v<Shared, T>
  friend auto Make(A&&... a);
  void AddHolder() const {
    ++_holders;
    Pin();
  }
  void DropHolder() const {
    if (--_holders == 0) LetGo();
    Unpin();
  }
  mutable uint32_t _holders = 1;  // Make holds the first count, so a constructor may hand out `this`
 public:
  static void* operator new(size_t) = delete;
  uint32_t Holders() const { return _holders; }
};

// A Ref that keeps its object alive. It points to a Shared or to an interface of one.
template <class T> class Ptr : public Ref<T> {
  template <class> friend class Ptr;
  Rc<const Shared> _held;

 public:
  Ptr(std::nullptr_t = nullptr) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ptr(U* p) : Ref<T>(p), _held(Detail::Behind<const Shared>(p)) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ptr(const Ptr<U>& o) : Ref<T>(o), _held(o._held) {}
  Ptr(Ref<T> r, const Shared* holder) : Ref<T>(r), _held(holder) {}  // for loaders, where T is incomplete
  template <class U> Ptr<U> As() const { return ::As<U>(this->Get()); }
};
template <class T> struct std::hash<Ptr<T>> : std::hash<Ref<T>> {};

template <class T, class... A>
  requires std::is_base_of_v<Shared, T>
auto Make(A&&... a) {
  T* made = ::new T(std::forward<A>(a)...);
  Ptr<T> p(made);
  --static_cast<Shared*>(made)->_holders;
  return p;
}
