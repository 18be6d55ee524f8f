// A task that is ended by hand.
#pragma once
#include <exception>
#include <type_traits>
#include <utility>

#include "engine/core/task.hpp"

// Only the first call that ends the task counts, and the routines that wait for it resume inside that call. If the
// owner dies or the last copy is dropped first, they get Cancelled at the end of the frame. A source can be ended,
// copied and dropped on any thread. Off the main thread the task ends in the next frame, and the call's result only
// says that this was queued.
template <class T = void> class CompletionSource {
 public:
  explicit CompletionSource(const Entity* owner) {
    _writer->Out->Owner = owner;
    _writer->Out->IsSource = true;
    Detail::PrepareFrameLoop();
  }
  bool TrySet(Detail::ValueOf<T> value) const {
    return End([value = std::move(value)](auto& out) mutable { out.Value.emplace(std::move(value)); });
  }
  bool TrySet() const
    requires std::is_void_v<T>
  {
    return TrySet({});
  }
  bool TryFail(std::exception_ptr error) const {
    return End([error = std::move(error)](auto& out) { out.Error = error; });
  }
  bool TryCancel() const {
    return End([](auto&) {});
  }
  ::Task<T> Task() const { return ::Task<T>(_writer->Out); }
  friend bool operator==(const CompletionSource&, const CompletionSource&) = default;

 private:
  template <class F> bool End(F fill) const {
    if (!OnMainThread()) {
      MainThreadQueue::Post([source = *this, fill = std::move(fill)]() mutable { source.End(std::move(fill)); });
      return true;
    }
    auto out = _writer->Out;  // a copy, since a resumed routine may destroy this source
    if (out->Now() != TaskState::Running) return false;
    fill(*out);
    out->End(out->Value.has_value());
    return true;
  }

  Rc<Detail::Writer<T>> _writer = new Detail::Writer<T>;
};
