/*
 * Keeps the events in one vector whose first _inFlight entries are the batch being sent. Add
 * appends at the end and drops from just behind that batch. Begin sets the boundary, and a batch
 * has to end in Complete or Abort before the next Begin.
 */
#include "game/analytics/uploader/event_queue.hpp"

#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>

namespace BigQueryAnalytics {
static int SizeOf(const std::string& event) { return int(event.size()) + 1; }

void EventQueue::Add(std::string event) {
  _bytes += SizeOf(event);
  _events.push_back(std::move(event));
  DropOverflow();
}

void EventQueue::DropOverflow() {
  // With a limit of 100 and waiting events of 60, 30 and 40 bytes, the excess of 30 costs the
  // first event and leaves 70. Events in flight count but stay, so the total can remain above the
  // limit.
  int excess = _bytes - _maxBytes, dropped = 0;
  for (; excess > 0 && dropped < Waiting(); ++dropped) excess -= SizeOf(_events[size_t(_inFlight + dropped)]);
  RemoveWaiting(dropped);
}

EventQueue::Slice EventQueue::At(int start, int maxEvents, int maxBytes) const {
  const Slice waiting = Slice(_events).subspan(size_t(start));
  size_t count = 0;
  for (int bytes = 0; count < waiting.size() && int(count) < maxEvents; ++count) {
    bytes += SizeOf(waiting[count]);
    if (count > 0 && bytes > maxBytes) break;
  }
  return waiting.first(count);
}

EventQueue::Slice EventQueue::Begin(int maxEvents, int maxBytes) {
  if (_inFlight > 0) throw std::logic_error("A batch is already in flight.");
  const Slice batch = At(0, maxEvents, maxBytes);
  _inFlight = int(batch.size());
  return batch;
}

void EventQueue::Complete() { Remove(0, std::exchange(_inFlight, 0)); }

void EventQueue::Remove(int start, int count) {
  const auto first = _events.begin() + start, last = first + std::min(count, int(_events.size()) - start);
  for (auto event = first; event != last; ++event) _bytes -= SizeOf(*event);
  _events.erase(first, last);
}

std::string EventQueue::Joined() const { return fmt::format("{}", fmt::join(_events, "\n")); }
}  // namespace BigQueryAnalytics
