// Parallel loops on all worker threads, for results that are needed at once or in the next frame:
//
//   JobHandle fallen = Jobs::For(count, 64, [&](int i) { Fall(points[i]); });
//   JobHandle tied = Jobs::For(1, 1, [&](int) { TieTogether(points); }, fallen);
//
// The function may capture references. No other code may touch that data until the job is done; the handle's destructor
// waits for it. The function must not throw. The memory of finished jobs is reused.
#pragma once
#include <cstddef>
#include <mutex>
#include <new>
#include <type_traits>
#include <utility>

struct SharedJob;

class JobHandle {
 public:
  JobHandle() = default;  // no job: counts as done
  JobHandle(JobHandle&& other) noexcept : _job(std::exchange(other._job, nullptr)) {}
  JobHandle& operator=(JobHandle&& other) noexcept {
    Wait();
    _job = std::exchange(other._job, nullptr);
    return *this;
  }
  ~JobHandle() { Wait(); }

  void Wait();          // the calling thread helps with the work meanwhile
  bool IsDone() const;  // in repeatable runs false in the job's first frame, and then true

 private:
  friend class Jobs;
  SharedJob* _job = nullptr;
};

class Jobs {
 public:
  // Calls each(i) for i from 0 to count - 1, in any order; a thread takes `batch` of them at a time. With `after`, the
  // new job begins when that one is done. If `after` is moved here, only the new handle has to be waited for:
  //   _last = Jobs::For(count, 64, each, std::move(_last));
  template <class F> static JobHandle For(int count, int batch, F each) { return Start(count, batch, each, nullptr); }
  template <class F> static JobHandle For(int count, int batch, F each, const JobHandle& after) {
    return Start(count, batch, each, after._job);
  }
  template <class F> static JobHandle For(int count, int batch, F each, JobHandle&& after) {
    JobHandle job = Start(count, batch, each, after._job);
    LetGo(after);
    return job;
  }
  static JobHandle Both(JobHandle a, JobHandle b);  // done when both are

 private:
  friend class JobHandle;
  friend struct SharedJob;
  using Runner = void (*)(void* function, int from, int to);
  static constexpr size_t MostBytes = 128;

  template <class F> static JobHandle Start(int count, int batch, const F& each, SharedJob* after) {
    static_assert(sizeof(F) <= MostBytes && std::is_trivially_copyable_v<F>, "capture references to larger things");
    constexpr Runner run = [](void* function, int from, int to) {
      F& each = *std::launder(static_cast<F*>(function));
      for (int i = from; i < to; ++i) each(i);
    };
    return Start(count, batch, &each, sizeof(F), run, after, nullptr);
  }
  static JobHandle Start(int count, int batch, const void* function, size_t bytes, Runner run, SharedJob* after,
                         SharedJob* afterToo);
  static void LetGo(JobHandle& handle);
  static void Finish(const SharedJob& job, std::unique_lock<std::mutex>& guard);
};
