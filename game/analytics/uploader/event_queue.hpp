// Events that wait to be sent, as texts, the oldest first. Those at the head may be on their way.
#pragma once
#include <span>
#include <string>
#include <vector>

namespace BigQueryAnalytics {
class EventQueue {
 public:
  using Slice = std::span<const std::string>;  // until the queue changes

  explicit EventQueue(int maxBytes) : _maxBytes(maxBytes) {}

  void Add(std::string event);  // too many bytes cost the oldest that still wait

  int Bytes() const { return _bytes; }  // each event counts one more than its text
  int InFlight() const { return _inFlight; }
  int Waiting() const { return int(_events.size()) - _inFlight; }

  Slice Begin(int maxEvents, int maxBytes);  // they are in flight now. One event goes whatever its size
  void Complete();                           // removes them
  void Abort() { _inFlight = 0; }            // they wait again

  Slice PeekWaiting(int maxEvents, int maxBytes) const { return At(_inFlight, maxEvents, maxBytes); }
  void RemoveWaiting(int count) { Remove(_inFlight, count); }

  std::string Joined() const;  // a line for each event

 private:
  void DropOverflow();
  void Remove(int start, int count);
  Slice At(int start, int maxEvents, int maxBytes) const;

  std::vector<std::string> _events;
  int _maxBytes, _bytes = 0, _inFlight = 0;
};
}  // namespace BigQueryAnalytics
