// A non-owning reference to a function, for parameters: it allocates nothing and must not be kept after the call.
#pragma once
#include <memory>
#include <type_traits>
#include <utility>

template <class Signature> class FunctionRef;
template <class R, class... A> class FunctionRef<R(A...)> {
 public:
  FunctionRef(std::nullptr_t = nullptr) {}
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, FunctionRef> && std::is_invocable_r_v<R, F&, A...>)
  FunctionRef(F&& f)
      : _object(const_cast<void*>(static_cast<const void*>(std::addressof(f)))),
        _call([](void* object, A... a) -> R { return (*static_cast<std::remove_reference_t<F>*>(object))(a...); }) {}
  R operator()(A... a) const { return _call(_object, std::forward<A>(a)...); }
  explicit operator bool() const { return _call; }

 private:
  void* _object = nullptr;
  R (*_call)(void*, A...) = nullptr;
};
