// The worker threads and their queues, for workers.cpp and jobs.cpp alone.
#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/jobs.hpp"
#include "engine/core/workers.hpp"

// One call of Jobs::For or Jobs::Both. These records are recycled.
struct SharedJob {
  alignas(std::max_align_t) std::byte Function[Jobs::MostBytes];
  Jobs::Runner Run = nullptr;
  int Count = 0, Batch = 1;
  std::atomic<int64_t> Next = 0;  // the first element that no thread has taken

  // Guarded by the pool's lock.
  int Threads = 0;   // how many work on it
  int WaitsFor = 0;  // how many jobs must be done before it
  bool Done = false, Held = true;
  uint64_t Frame = 0;              // the frame in which it was started
  SharedJob* Following = nullptr;  // the next one in the queue, or in the list of unused records
  struct Link {
    SharedJob* Job = nullptr;
    Link* Next = nullptr;
  };
  Link Links[2];              // its entries in the Followers of the jobs that it waits for
  Link* Followers = nullptr;  // a linked list of the jobs that wait for this one
};

struct SharedJobs {
  SharedJob *First = nullptr, *Last = nullptr;  // a queue of the jobs that threads can work on
  SharedJob* Unused = nullptr;

  void Add(SharedJob& job);
  void Remove(SharedJob& job);
  void WorkOnFirst(std::unique_lock<std::mutex>& guard);
};

struct Workers::Pool {
  std::mutex Lock;
  std::condition_variable MoreWork, JobDone;
  SharedJobs Shared;                      // these go first, since the main thread waits for them
  std::deque<std::unique_ptr<Job>> Jobs;  // all jobs whose results aren't delivered yet, in the order of their start
  std::deque<Job*> Waiting;               // the jobs that no thread has taken yet
  std::vector<std::thread> Threads;
  bool Closing = false;

  void Begin();  // starts the threads if there are none
  void Serve();
  void Close();
};
