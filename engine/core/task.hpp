// Routines: a function that returns Task<> may co_await. It starts at once and runs to its first wait.
#pragma once
#include <array>
#include <coroutine>
#include <functional>
#include <optional>
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/cancel.hpp"

struct DropRoutine {
  void operator()(void* f) const { std::coroutine_handle<>::from_address(f).destroy(); }
};
// Owns a suspended routine until it is resumed. If this is destroyed instead, so is the routine: the destructors of its
// locals run, and the code after the wait doesn't.
using Waiting = std::unique_ptr<void, DropRoutine>;
inline void Resume(Waiting w) { std::coroutine_handle<>::from_address(w.release()).resume(); }

enum class TaskState : uint8_t { None, Running, Succeeded, Failed, Cancelled };

namespace Detail {
// The result of a routine or CompletionSource, and the routines that wait for it. All copies of a Task share it.
struct Outcome : Counted {
  TaskState State = TaskState::Running;
  bool Fetched = false, IsSource = false;
  Ref<const Entity> Owner;
  std::exception_ptr Error;
  std::vector<Waiting> Awaiters;

  virtual ~Outcome() {
    if (Error && !Fetched) Guarded(Owner.Get(), [&] { Fetch(); });
  }
  TaskState Now() const {
    return State == TaskState::Running && IsSource && Owner.Id() && !Owner ? TaskState::Cancelled : State;
  }
  void Fetch() {
    Fetched = true;
    if (Now() == TaskState::Cancelled) throw Cancelled{};
    if (Error) std::rethrow_exception(Error);
  }
  void Await(std::coroutine_handle<> h) {
    if (IsSource && Awaiters.empty()) Doubtful().push_back(this);
    Awaiters.emplace_back(h.address());
  }
  void End(bool well) {
    State = well ? TaskState::Succeeded : Error ? TaskState::Failed : TaskState::Cancelled;
    for (auto& w : std::exchange(Awaiters, {})) Resume(std::move(w));
  }
  void Abandon() {  // nobody can end it any more
    if (State != TaskState::Running) return;
    State = TaskState::Cancelled;
    Doubtful().push_back(this);
  }
  static std::vector<Rc<Outcome>>& Doubtful() {
    static auto& d = *new std::vector<Rc<Outcome>>;
    return d;
  }
  static void CancelOrphans() {  // at the end of the frame, cancels the tasks that nobody can end any more
    auto& all = Doubtful();
    for (size_t i = 0, n = all.size(); i < n; ++i)
      if (Rc<Outcome> o = all[i]; o->Now() == TaskState::Cancelled) o->End(false);
    std::erase_if(all, [](auto& o) { return o->Awaiters.empty(); });
  }
};
template <class T> using ValueOf = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
template <class T> struct OutcomeOf : Outcome {
  std::optional<ValueOf<T>> Value;
};

// The side that ends a task. It may be used on another thread: changes of its count are then posted to the main thread,
// in order.
template <class T> struct Writer : Counted {
  Rc<OutcomeOf<T>> Out = new OutcomeOf<T>;
  ~Writer() {
    if (Out) Out->Abandon();
  }
  void AddHolder() {
    if (OnMainThread())
      Counted::AddHolder();
    else
      MainThreadQueue::Post([this] { Counted::AddHolder(); });
  }
  void DropHolder() {
    if (OnMainThread())
      Counted::DropHolder();
    else
      MainThreadQueue::Post([this] { Counted::DropHolder(); });
  }
};
void PrepareFrameLoop();  // makes it clean up at exit

template <class W> struct Quietly : W {
  Quietly operator co_await() const { return *this; }
  bool await_resume() {
    try {
      W::await_resume();
      return true;
    } catch (const Cancelled&) { return false; }
  }
};
}  // namespace Detail

// A handle to a running or ended routine. It can be copied, stored and awaited by many, even after the routine has
// ended. Dropping it doesn't stop the routine; an error that nobody fetched is logged.
template <class T = void> class [[nodiscard]] Task {
  Rc<Detail::OutcomeOf<T>> _out;

 public:
  Task() = default;
  explicit Task(Rc<Detail::OutcomeOf<T>> o) : _out(std::move(o)) {}
  TaskState State() const { return _out ? _out->Now() : TaskState::None; }
  bool Done() const { return State() > TaskState::Running; }
  T Result() const {  // returns the result of a task that is done, or throws its exception
    if (!_out) DeadObject::Throw<Task>();
    _out->Fetch();
    return T(_out->Value.value());
  }
  void Detach() const {}
  explicit operator bool() const { return bool(_out); }
  friend bool operator==(const Task&, const Task&) = default;

  Task operator co_await() const { return *this; }         // a copy: the field may be replaced during the wait
  Detail::Quietly<Task> Quiet() const { return {*this}; }  // awaiting it returns false instead of throwing Cancelled
  bool await_ready() const { return State() != TaskState::Running; }
  void await_suspend(std::coroutine_handle<> h) const { _out->Await(h); }
  T await_resume() const { return Result(); }
};

namespace Detail {
template <class T> struct Returns : Writer<T> {
  void return_value(T v) { this->Out->Value.emplace(std::move(v)); }
};
template <> struct Returns<void> : Writer<void> {
  void return_void() { Out->Value.emplace(); }
};

// The promise of a routine with N entities among its parameters; the first of them is the object that it runs on.
template <class T, size_t N> struct Promise : Returns<T> {
  std::array<const Entity*, N> Pinned;
  template <class... A> explicit Promise(A&... a) {
    size_t i = 0;
    (
        [&] {
          if constexpr (std::is_base_of_v<Entity, A>) (Pinned[i++] = &a)->Pin();
        }(),
        ...);
    if constexpr (N > 0) this->Out->Owner = Pinned[0];
  }
  ~Promise() {
    for (auto* e : Pinned) e->Unpin();
  }
  Task<T> get_return_object() { return Task<T>(this->Out); }
  std::suspend_never initial_suspend() noexcept { return {}; }
  void unhandled_exception() {
    Outcome& out = *this->Out;
    out.Error = std::current_exception();
    try {
      throw;
    } catch (const Cancelled&) { out.Error = nullptr; } catch (const DeadObject&) {
      out.Fetched = out.Owner.Id() && !out.Owner;  // no error if the routine's own object has died
    } catch (...) {}
  }
  struct Last : std::suspend_always {  // destroys the routine, then resumes those that wait for it
    void await_suspend(std::coroutine_handle<Promise> h) noexcept {
      auto out = std::move(h.promise().Out);
      h.destroy();
      out->End(out->Value.has_value());
    }
  };
  Last final_suspend() noexcept { return {}; }
};

// A routine outlives its caller, so its parameters must be values, Ref, Ptr or Entity&. Until it ends, the memory of an
// entity that is passed by reference isn't freed.
template <class V> inline constexpr bool IsView = std::is_pointer_v<V>;
template <class V> inline constexpr bool IsView<const V> = IsView<V>;
template <> inline constexpr bool IsView<std::string_view> = true;
template <class T, size_t N> inline constexpr bool IsView<std::span<T, N>> = true;
template <class T> inline constexpr bool IsView<std::initializer_list<T>> = true;
template <class T> inline constexpr bool IsView<std::reference_wrapper<T>> = true;
template <template <class...> class C, class... T> inline constexpr bool IsView<C<T...>> = (IsView<T> || ...);
template <class A>
concept Pinnable = std::is_lvalue_reference_v<A> && Complete<std::remove_reference_t<A>> &&
                   std::is_base_of_v<Entity, std::remove_cvref_t<A>>;
template <class A>
concept Captures = NameOf<std::remove_cv_t<A>>().starts_with("(lambda at ") && !std::is_empty_v<A>;
template <class A> constexpr bool MakeOfZeros() {
  (void)__builtin_bit_cast(A, std::array<char, sizeof(A)>{});
  return true;
}
// Detects pointers: a bit_cast to A is a constant expression only if A holds no pointer, reference or union.
template <class A>
concept NoPointers = !std::is_trivially_copyable_v<A> || alignof(A) < alignof(void*) ||
                     requires { std::bool_constant<MakeOfZeros<A>()>(); };
}  // namespace Detail

template <class T, class... A> struct std::coroutine_traits<Task<T>, A...> {
  static_assert(((Detail::Pinnable<A> || !(std::is_reference_v<A> || Detail::IsView<A>)) && ...),
                "a routine outlives its caller: it takes values, Ref, Ptr or an Entity& whose header is included; it "
                "is free or a method of an Entity, and as a lambda begins with `this auto`");
  static_assert(!(Detail::Captures<A> || ...) || (Detail::Pinnable<A> || ...),
                "a lambda routine with captures names its object, which is kept in memory: [x](this auto, Hero& self)");
  static_assert(((!Detail::Captures<A> || Detail::NoPointers<A>) && ...),
                "a lambda routine captures no `this`, reference, pointer or union: it uses the object it names");
  static_assert(!Detail::IsView<T>, "a result outlives its routine: give a value, Ref or Ptr");
  using promise_type = Detail::Promise<T, (0 + ... + Detail::Pinnable<A>)>;
};

namespace Detail {
template <class W> Task<> AsTask(W wait) { co_await wait; }
}  // namespace Detail
