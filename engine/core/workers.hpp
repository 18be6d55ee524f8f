// Work on other threads. It gets plain values and gives a plain value back; entities stay on the main thread.
#pragma once
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/core/completion_source.hpp"

class Workers {
 public:
  // Runs `work` on a worker. The task ends on the main thread, in Phase::Posted or in Finish, and what `work` holds is
  // destroyed there.
  template <class F> static Task<std::invoke_result_t<F&>> Run(F work) {
    auto job = std::make_unique<JobOf<F>>(std::move(work));
    auto task = job->Result.Task();
    Start(std::move(job));
    return task;
  }

  // Waits for all jobs and delivers their results. The frame loop does so in repeatable runs.
  static void Finish();

  // How many threads there are; 0 until the first job.
  static int Count();

 private:
  struct Job {
    virtual ~Job() = default;
    virtual void Work() noexcept = 0;
    virtual void Deliver() = 0;
    bool Done = false;  // guarded by the pool's lock
  };
  template <class F> struct JobOf final : Job {
    using R = std::invoke_result_t<F&>;
    F Function;
    std::optional<Detail::ValueOf<R>> Value;
    std::exception_ptr Error;
    CompletionSource<R> Result{nullptr};

    explicit JobOf(F f) : Function(std::move(f)) {}
    void Work() noexcept override {
      try {
        if constexpr (std::is_void_v<R>) {
          Function();
          Value.emplace();
        } else {
          Value.emplace(Function());
        }
      } catch (...) { Error = std::current_exception(); }
    }
    void Deliver() override {
      if (Error)
        Result.TryFail(Error);
      else
        Result.TrySet(std::move(*Value));
    }
  };
  struct Pool;
  static Pool& ThePool();
  static void Start(std::unique_ptr<Job> job);
  static void DeliverDone();
  friend struct DeliverWork;
  friend class JobHandle;
  friend class Jobs;
};
