// The workers' threads and what lies ready for them: for workers.cpp and jobs.cpp alone.
#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/jobs.hpp"
#include "engine/core/workers.hpp"

// One call of Jobs::For. These records are recycled.
struct SharedJob {
  alignas(std::max_align_t) std::byte Function[Jobs::MostBytes];
  Jobs::Runner Run = nullptr;
  int Count = 0, Batch = 1;
  std::atomic<int64_t> Next = 0;  // the first element that no thread has taken

  // Guarded by the pool's lock.
  int Threads = 0;   // that work on it
  int WaitsFor = 0;  // jobs that must be done before
  bool Done = false, Held = true;
  uint64_t Frame = 0;              // in which it was started
  SharedJob* Following = nullptr;  // in the queue of what may begin, or among unused ones
  struct Link {
    SharedJob* Job = nullptr;
    Link* Next = nullptr;
  };
  Link Links[2];              // in the lists of those it waits for
  Link* Followers = nullptr;  // that wait for it
};

struct SharedJobs {
  SharedJob *First = nullptr, *Last = nullptr;  // that may begin
  SharedJob* Unused = nullptr;

  void Add(SharedJob& job);
  void Remove(SharedJob& job);
  void WorkOnFirst(std::unique_lock<std::mutex>& guard);
};

struct Workers::Pool {
  std::mutex Lock;
  std::condition_variable MoreWork, JobDone;
  SharedJobs Shared;                      // these go first: somebody needs them in this frame
  std::deque<std::unique_ptr<Job>> Jobs;  // all that are not delivered yet, in the order they were started
  std::deque<Job*> Waiting;               // those of them that no thread has taken
  std::vector<std::thread> Threads;
  bool Closing = false;

  void Begin();  // starts the threads if there are none
  void Serve();
  void Close();
};
