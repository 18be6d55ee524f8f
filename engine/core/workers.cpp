#include "engine/core/workers.hpp"

#include <algorithm>
#include <cstdlib>

#include "engine/core/frame_loop.hpp"
#include "engine/core/worker_pool.hpp"

void Workers::Pool::Begin() {
  if (!Threads.empty()) return;
  std::atexit([] { ThePool().Close(); });
  unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
  for (unsigned i = 0; i < count; ++i) Threads.emplace_back([this] { Serve(); });
}

void Workers::Pool::Serve() {
  std::unique_lock guard(Lock);
  for (;;) {
    MoreWork.wait(guard, [&] { return Closing || Shared.First || !Waiting.empty(); });
    if (Closing) return;
    if (Shared.First) {
      Shared.WorkOnFirst(guard);
      if (Shared.First) MoreWork.notify_all();
    } else {
      Job* job = Waiting.front();
      Waiting.pop_front();
      guard.unlock();
      job->Work();
      guard.lock();
      job->Done = true;
    }
    JobDone.notify_all();
  }
}

void Workers::Pool::Close() {
  {
    std::lock_guard guard(Lock);
    Closing = true;
  }
  MoreWork.notify_all();
  for (auto& thread : Threads) thread.join();
  Threads.clear();
  Jobs.clear();
}

Workers::Pool& Workers::ThePool() {
  static auto& pool = *new Pool;
  return pool;
}

void Workers::Start(std::unique_ptr<Job> job) {
  Pool& pool = ThePool();
  std::lock_guard guard(pool.Lock);
  pool.Begin();
  pool.Waiting.push_back(job.get());
  pool.Jobs.push_back(std::move(job));
  pool.MoreWork.notify_one();
}

void Workers::DeliverDone() {
  Pool& pool = ThePool();
  std::vector<std::unique_ptr<Job>> done;
  {
    std::unique_lock guard(pool.Lock);
    if (pool.Jobs.empty()) return;
    auto isDone = [](auto& job) { return job->Done; };
    if (FrameLoop::Repeatable()) pool.JobDone.wait(guard, [&] { return std::ranges::all_of(pool.Jobs, isDone); });
    for (auto& job : pool.Jobs)
      if (job->Done) done.push_back(std::move(job));
    std::erase(pool.Jobs, nullptr);
  }
  for (auto& job : done) job->Deliver();
}

void Workers::Finish() {
  Pool& pool = ThePool();
  {
    std::unique_lock guard(pool.Lock);
    pool.JobDone.wait(guard, [&] { return std::ranges::all_of(pool.Jobs, [](auto& job) { return job->Done; }); });
  }
  DeliverDone();
}

int Workers::Count() {
  std::lock_guard guard(ThePool().Lock);
  return int(ThePool().Threads.size());
}

struct DeliverWork {
  static void Run() { Workers::DeliverDone(); }
};
static const FrameSystem deliver{Phase::Posted, 10, &DeliverWork::Run};
