// An event that other threads raise.
#pragma once
#include <utility>

#include "engine/core/event.hpp"

// A field of an entity: `PostedEvent<int> Progress{this};`. Any thread may post while the entity's memory is there. The
// handlers are called on the main thread, in the next frame and in the order of the posts, if the entity is alive then.
template <class... A> class PostedEvent {
 public:
  explicit PostedEvent(const Entity* owner) : _owner(owner->Id()) {}
  PostedEvent(const PostedEvent&) = delete;

  void Post(A... a) const {
    MainThreadQueue::Post([this, owner = _owner, ... a = std::move(a)] {
      if (Entity::Lives(owner)) _event.Raise(a...);
    });
  }
  Event<A...>* operator->() { return &_event; }  // to add and remove handlers

 private:
  uint64_t _owner;
  Event<A...> _event;
};
