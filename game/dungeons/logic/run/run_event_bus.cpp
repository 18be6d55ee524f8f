/*
 * Changes subscriptions by building a new list and swapping it in, so that a delivery still
 * walking the old list is undisturbed.
 */
#include "game/dungeons/logic/run/run_event_bus.hpp"

#include <algorithm>
#include <iterator>

void DungeonRunEventBus::Subscribe(Sink sink) {
  if (!sink || std::ranges::count(*_sinks, sink) > 0) return;
  auto sinks = std::make_shared<SinkList>(*_sinks);
  sinks->push_back(std::move(sink));
  _sinks = std::move(sinks);
}

void DungeonRunEventBus::Unsubscribe(const IDungeonRunEventSink* sink) {
  auto isOther = [sink](const Sink& other) { return other.get() != sink; };
  // Without a match, the current list stays and nothing is copied.
  if (std::ranges::all_of(*_sinks, isOther)) return;
  auto sinks = std::make_shared<SinkList>();
  std::ranges::copy_if(*_sinks, std::back_inserter(*sinks), isOther);
  _sinks = std::move(sinks);
}
