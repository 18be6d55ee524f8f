// The base of components, services and their parts.
#pragma once
#include <cassert>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <new>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/main_thread.hpp"

// An object that Refs can point to, and that can run routines and subscribe to events. When it dies, all Refs to it
// become null at once, and its parts die with it. Its memory is freed only when the frame is over and none of its
// routines is running, so `this` stays usable in a call that is under way.
class Entity {
 public:
  Entity() : Entity(nullptr) {}
  explicit Entity(const Entity* whole) : _whole(whole) {  // a part of another entity, with which it dies
    assert(OnMainThread());
    uint32_t i = _free ? std::exchange(_free, _slots[_free].NextFree) : ++_used;
    if (i >= std::size(_slots)) throw std::bad_alloc();
    _id = uint64_t(_slots[i].Generation) << 32 | i;
    if (whole) {
      if (whole->Alive())
        whole->_parts.push_back(this);
      else
        Die();
    }
  }
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;
  virtual ~Entity() {
    assert(_pins == 0 && "an Entity kept by value names its whole: Entity(this)");
    Die();
    _slots[uint32_t(_id)].NextFree = std::exchange(_free, uint32_t(_id));
  }
  static void operator delete(Entity* e, std::destroying_delete_t) { e->LetGo(); }

  virtual std::string LogName() const { return {}; }

  uint64_t Id() const { return _id; }  // unique, and readable even after death
  const Entity& Whole() const { return _whole ? _whole->Whole() : *this; }
  bool Alive() const { return Lives(_id); }
  static bool Lives(uint64_t id) { return _slots[uint32_t(id)].Generation == uint32_t(id >> 32); }
  void Die() const {  // marks it dead without deleting it: a whole tree can die first and be deleted later
    assert(OnMainThread());
    if (!Alive()) return;
    ++_slots[uint32_t(_id)].Generation;
    for (auto* part : _parts) part->Die();
    if (_whole && _whole->Alive()) std::erase(_whole->_parts, this);
  }
  void Pin() const {  // keeps the memory from being freed; the entity can still die
    assert(OnMainThread());
    for (auto* e = this; e; e = e->_whole) ++e->_pins;
  }
  void Unpin() const {
    assert(OnMainThread());
    for (const Entity *e = this, *whole; e; e = whole)
      if (whole = e->_whole; --e->_pins == 0 && e->_released) e->Bury();
  }

 protected:
  void LetGo() const {
    Die();
    _released = true;
    if (_pins == 0) Bury();
  }

 private:
  friend class FrameLoop;
  void Bury() const {
    if (std::exchange(_buried, true)) return;
    if (!_freeing) {
      Graves().push_back(this);
      return;
    }
    auto* memory = const_cast<void*>(dynamic_cast<const void*>(this));
    this->~Entity();
    ::operator delete(memory);
  }
  static void FreeDead() {
    _freeing = true;
    for (auto* e : Graves())
      if (e->_buried = false; e->_pins == 0) e->Bury();
    Graves().clear();
    _freeing = false;
  }
  static void PrepareExit() { Graves(); }
  static std::vector<const Entity*>& Graves() {  // dead entities that FreeDead has to free
    static auto& all = []() -> auto& {
      std::atexit([] {
        FreeDead();
        _freeing = true;
      });
      return *new std::vector<const Entity*>;
    }();
    return all;
  }
  // Zero-initialised and never destroyed, so that static objects may hold Refs. Unused pages take no memory.
  struct IdSlot {
    uint32_t Generation, NextFree;
  };
  static inline constinit IdSlot _slots[1 << 22]{};
  static inline constinit uint32_t _free = 0, _used = 0;
  static inline constinit bool _freeing = false;

  uint64_t _id;
  const Entity* _whole;
  mutable std::vector<const Entity*> _parts;
  mutable uint32_t _pins = 0;
  mutable bool _released = false, _buried = false;
};
