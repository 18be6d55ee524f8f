// A task that is ended by hand.
#pragma once
#include <exception>
#include <type_traits>
#include <utility>

#include "engine/core/task.hpp"

// Only the first end counts, and those who wait go on inside it. If the owner dies or the last copy goes before, they
// get Cancelled when the frame ends. It can be ended, copied and dropped on any thread; on another than the main one
// the task ends in the next frame, and the answer of the call only says that the news is on its way.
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
    auto out = _writer->Out;  // one who waits may drop this source
    if (out->Now() != TaskState::Running) return false;
    fill(*out);
    out->End(out->Value.has_value());
    return true;
  }

  Rc<Detail::Writer<T>> _writer = new Detail::Writer<T>;
};
