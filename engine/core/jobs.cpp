/*
 * Runs loops in batches from a queue of jobs that the pool's lock guards; the batches themselves
 * run unlocked. Start queues a job, or links it to unfinished ones, the last of which queues it
 * when it ends. A thread that waits for a handle works on the queue too. A job's memory goes to
 * the unused list once the job is both done and let go, whichever comes last.
 */
#include "engine/core/jobs.hpp"

#include <cstring>

#include "engine/core/frame_loop.hpp"
#include "engine/core/worker_pool.hpp"

void SharedJobs::Add(SharedJob& job) {
  job.Following = nullptr;
  (First ? Last->Following : First) = &job;
  Last = &job;
}

// Does nothing if the job has already left the queue, since each thread that worked on it calls
// this.
void SharedJobs::Remove(SharedJob& job) {
  SharedJob* before = nullptr;
  for (SharedJob* at = First; at; before = std::exchange(at, at->Following)) {
    if (at != &job) continue;
    (before ? before->Following : First) = at->Following;
    if (Last == at) Last = before;
    return;
  }
}

// Works on the first job until all of its elements are taken. The thread that finishes last then queues the jobs that
// were waiting for this one alone.
void SharedJobs::WorkOnFirst(std::unique_lock<std::mutex>& guard) {
  SharedJob& job = *First;
  // Counted before unlocking, so that the job isn't marked done while this thread may still run a
  // batch.
  ++job.Threads;
  guard.unlock();
  // With 100 elements and batches of 64, the first fetch takes 0 to 63, the second 64 to 99, and
  // later ones start past the end.
  for (int64_t from; (from = job.Next.fetch_add(job.Batch)) < job.Count;)
    job.Run(job.Function, int(from), int(std::min<int64_t>(from + job.Batch, job.Count)));
  guard.lock();
  Remove(job);
  if (--job.Threads > 0) return;
  job.Done = true;
  for (auto* link = job.Followers; link; link = link->Next)
    if (--link->Job->WaitsFor == 0) Add(*link->Job);
  if (!job.Held) job.Following = std::exchange(Unused, &job);
}

JobHandle Jobs::Start(int count, int batch, const void* function, size_t bytes, Runner run, SharedJob* after,
                      SharedJob* afterToo) {
  auto& pool = Workers::ThePool();
  JobHandle handle;
  {
    std::lock_guard guard(pool.Lock);
    pool.Begin();
    auto& shared = pool.Shared;
    SharedJob* job = shared.Unused ? std::exchange(shared.Unused, shared.Unused->Following) : new SharedJob;
    handle._job = job;
    std::memcpy(job->Function, function, bytes);
    job->Run = run;
    job->Count = count;
    job->Batch = std::max(batch, 1);
    job->Next = 0;
    job->WaitsFor = 0;
    job->Done = false;
    job->Held = true;
    job->Frame = Time::Frame();
    job->Followers = nullptr;
    for (SharedJob* first : {after, afterToo}) {
      if (!first || first->Done) continue;
      auto& link = job->Links[job->WaitsFor++];
      link = {job, std::exchange(first->Followers, &link)};
    }
    if (job->WaitsFor == 0) shared.Add(*job);
  }
  if (count > batch)
    pool.MoreWork.notify_all();
  else
    pool.MoreWork.notify_one();
  return handle;
}

JobHandle Jobs::Both(JobHandle a, JobHandle b) {
  // An empty job that follows both. The handles are let go only after it is linked, since their
  // jobs could be reused from then on.
  JobHandle both = Start(0, 1, "", 0, [](void*, int, int) {}, a._job, b._job);
  LetGo(a);
  LetGo(b);
  return both;
}

void Jobs::LetGo(JobHandle& handle) {
  SharedJob* job = std::exchange(handle._job, nullptr);
  if (!job) return;
  auto& pool = Workers::ThePool();
  std::lock_guard guard(pool.Lock);
  job->Held = false;
  if (job->Done) job->Following = std::exchange(pool.Shared.Unused, job);
}

// Returns when the job is done, and until then works on the first job in the queue. The caller holds the pool's lock.
void Jobs::Finish(const SharedJob& job, std::unique_lock<std::mutex>& guard) {
  auto& pool = Workers::ThePool();
  while (!job.Done) {
    if (!pool.Shared.First) {
      pool.JobDone.wait(guard);
      continue;
    }
    pool.Shared.WorkOnFirst(guard);
    if (pool.Shared.First) pool.MoreWork.notify_all();
  }
}

void JobHandle::Wait() {
  if (!_job) return;
  {
    std::unique_lock guard(Workers::ThePool().Lock);
    Jobs::Finish(*_job, guard);
  }
  // LetGo takes the same lock, so the guard must have ended by now.
  Jobs::LetGo(*this);
}

bool JobHandle::IsDone() const {
  if (!_job) return true;
  std::unique_lock guard(Workers::ThePool().Lock);
  if (!FrameLoop::Repeatable()) return _job->Done;
  // The answer depends on the frame alone, not on how fast the workers are; in a later frame this
  // waits if it must.
  if (_job->Frame == Time::Frame()) return false;
  Jobs::Finish(*_job, guard);
  return true;
}
