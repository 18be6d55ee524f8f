// The events that have to be sent, as texts, the oldest first. The first ones may be in flight: sent, but not yet
// confirmed.
#pragma once
#include <span>
#include <string>
#include <vector>

namespace BigQueryAnalytics {
class EventQueue {
 public:
  using Slice = std::span<const std::string>;  // valid until the queue changes

  explicit EventQueue(int maxBytes) : _maxBytes(maxBytes) {}

  void Add(std::string event);  // if there are too many bytes, drops the oldest that aren't in flight

  int Bytes() const { return _bytes; }  // the length of all texts, plus one for each event
  int InFlight() const { return _inFlight; }
  int Waiting() const { return int(_events.size()) - _inFlight; }

  // Returns the next events, which are in flight from now on. The first one is included whatever its size.
  Slice Begin(int maxEvents, int maxBytes);
  void Complete();                 // removes the events in flight
  void Abort() { _inFlight = 0; }  // the events in flight wait again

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
