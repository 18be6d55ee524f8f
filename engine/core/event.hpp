// Functions with an owner, and lists of them, by which objects notify each other. A dead owner is no longer called.
#pragma once
#include <memory>

#include "engine/core/task.hpp"

// A function with an owner, for fields, maps and events: (this, &Hero::OnHit), (this, closure), or a plain function
// alone. Once the owner is dead, a call does nothing and returns R{}, as for an empty callback.
template <class R, class... A> class Callback;
template <class R, class... A> class Callback<R(A...)> {
  template <class, class...> friend class Hooks;
  struct Body : Counted {
    Ref<const Entity> Owner;
    virtual ~Body() = default;
    virtual R Call(const A&... a) = 0;
    virtual bool Same(const Body& b) const = 0;
  };
  template <class O, class F> struct Bound final : Body {
    O* Object;
    F Function;
    Bound(O* o, F f) : Object(o), Function(std::move(f)) {
      assert(o);
      this->Owner = Detail::Behind<const Entity>(o);
    }
    bool Same(const Body& b) const override {
      if constexpr (std::is_member_pointer_v<F> || std::is_pointer_v<F>)
        if (auto* o = dynamic_cast<const Bound*>(&b)) return o->Object == Object && o->Function == Function;
      return false;
    }
    R Call(const A&... a) override {
      auto call = [&]() -> decltype(auto) {
        if constexpr (std::is_invocable_v<F&, O&, const A&...>)
          return std::invoke(Function, *Object, a...);
        else
          return std::invoke(Function, a...);
      };
      if constexpr (!std::is_void_v<R>)
        return call();
      else if constexpr (!requires { call().Detach(); })
        (void)call();
      else if (auto t = call(); !t.Done())  // a routine that still runs needs its owner's memory
        [](this auto, O&, auto t) -> Task<> { co_await t; }(*Object, t).Detach();
    }
  };
  // The owner of plain functions, which have none of their own.
  static Entity* Program() {
    static auto* p = new Entity;
    return p;
  }
  Rc<Body> _body;

 public:
  Callback(std::nullptr_t = nullptr) {}
  template <class O, class F> Callback(O* owner, F f) : _body(new Bound<O, F>(owner, std::move(f))) {}
  template <class F>
    requires std::is_function_v<std::remove_pointer_t<decltype(+std::declval<F>())>>
  Callback(F f) : Callback(Program(), +f) {}
  explicit operator bool() const { return _body && _body->Owner; }
  R operator()(A... a) const {
    auto keep = _body;
    return *this ? keep->Call(a...) : R();
  }
  const Entity* Owner() const { return _body ? _body->Owner.Get() : nullptr; }
  // True for copies of one callback, and for equal methods or functions of one owner.
  friend bool operator==(const Callback& a, const Callback& b) {
    if (a._body == b._body || !a._body || !b._body) return a._body == b._body;
    return a._body->Owner == b._body->Owner && a._body->Same(*b._body);
  }
};

// Removes its handler when it is destroyed. It is a part of the handler's owner, so it also ends when the owner dies.
using Subscription = std::unique_ptr<Entity>;

// A list of callbacks, called in the order in which they were added. What Add and Remove change during a raise takes
// effect with the next one; a handler whose owner or Subscription has died isn't called any more. The handlers of Hooks
// may return a value. What those of an Event return is ignored, so they may be routines.
template <class R, class... A> class Hooks;
template <class... A> using Event = Hooks<void(A...)>;
template <class R, class... A> class Hooks<R(A...)> {
  using Handler = Callback<R(A...)>;
  struct List : Counted {
    std::vector<Handler> All;
    bool Stale = false;
  };
  Rc<List> _list;
  std::vector<Handler>& Change() {  // copy on write: a raise in progress keeps the old list
    if (!_list || _list->Holders > 1) _list = new List{{}, _list ? _list->All : std::vector<Handler>()};
    if (_list->All.size() == _list->All.capacity()) Prune();
    return _list->All;
  }
  void Prune() const {
    std::erase_if(_list->All, [](auto& h) { return !h; });
    _list->Stale = false;
  }
  template <class F> void Walk(F each) const {
    if (_list && _list->Stale && _list->Holders == 1) Prune();
    auto now = _list;  // a handler may destroy this object
    if (now)
      for (auto& h : now->All) {
        if (h)
          each(*h._body);
        else
          now->Stale = true;
      }
  }

 public:
  Hooks() = default;
  Hooks(Hooks&&) = default;
  Hooks& operator=(Hooks&&) = default;
  template <class... H> void Add(H&&... h) { Change().push_back(Handler(std::forward<H>(h)...)); }
  template <class O, class F> void Set(O* o, F f) {  // replaces the owner's handlers, except Subscriptions
    Remove(o);
    Add(o, std::move(f));
  }
  void Remove(const Entity* o) {
    std::erase_if(Change(), [&](auto& h) { return h.Owner() == o; });
  }
  template <class O, class M>
    requires std::is_member_pointer_v<M>
  void Remove(O* o, M method) {
    Remove(Handler(o, method));
  }
  void Remove(const Handler& h) {  // removes the last equal handler; a closure equals only copies of its Callback
    auto& all = Change();
    for (size_t i = all.size(); i--;)
      if (all[i] == h) {
        all.erase(all.begin() + ptrdiff_t(i));
        return;
      }
  }
  template <class... H> [[nodiscard]] Subscription Subscribe(H&&... h) {
    Handler made(std::forward<H>(h)...);
    if (!made) return nullptr;
    auto part = std::make_unique<Entity>(made.Owner());
    made._body->Owner = part.get();
    Add(std::move(made));
    return part;
  }
  void Clear() { Change().clear(); }
  bool IsEmpty() const { return !_list || _list->All.empty(); }

  // An exception stops the raise and reaches the caller.
  void Raise(A... a) const {
    Walk([&](auto& h) { h.Call(a...); });
  }
  void RaiseGuarded(A... a) const {
    Walk([&](auto& h) { Guarded(h.Owner, [&] { h.Call(a...); }); });
  }
  void RaiseLogged(A... a) const {
    Guarded([&] { Raise(a...); });
  }
  template <class F> void Ask(F take, A... a) const {  // calls take(answer) for each handler, guarded
    Walk([&](auto& h) { Guarded(h.Owner, [&] { take(h.Call(a...)); }); });
  }
  bool Any(A... a) const {
    bool yes = false;
    Walk([&](auto& h) {
      if (!yes) Guarded(h.Owner, [&] { yes = h.Call(a...); });
    });
    return yes;
  }
};
