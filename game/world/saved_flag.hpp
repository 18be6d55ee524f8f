// The base of objects that save one flag for the hero: that they were lit, pulled, filled or used up.
//
//   class Bell : public Component, public SavedFlag {
//     void Ring() { Flag() = true; }
//     void Describe(Fields& f) override { DescribeFlag(f); }   // "guid", "sharesGuid" and "persistent"
//   };
#pragma once
#include "engine/core/guid.hpp"
#include "game/dungeons/blocks/block_scoped_guid.hpp"
#include "game/save/schema/world/object_states.hpp"

class Fields;

// An object with a saved state. Other code can replace the containers in which the state is kept: in a dungeon, for
// example, a DungeonState component uses those of its block.
class IStateObject {
 public:
  virtual ~IStateObject() = default;
  virtual ObjectStates<>& Cache() const = 0;  // for states that are saved
  virtual void SetCache(Ref<ObjectStates<>> cache) = 0;
  virtual ObjectStates<>& RuntimeCache() const = 0;  // for states that are never saved
  virtual void SetRuntimeCache(Ref<ObjectStates<>> cache) = 0;
};

class IGuidable {
 public:
  virtual ~IGuidable() = default;
  virtual ::Guid Guid() const = 0;
  virtual void SetGuid(::Guid guid) = 0;
};

// Objects with the same GUID share their flag, if all of them are persistent or none is. That is how a lever opens
// its gate.
class SavedFlag : public IStateObject, public IGuidable, public IBlockScopedGuid {
 public:
  ObjectState<>& State() const { return (_persistent ? Cache() : RuntimeCache())[_guid]; }
  ObservableProperty<bool>& Flag() const { return State().State; }

  bool Persistent() const { return _persistent; }
  void SetPersistent(bool persistent) { _persistent = persistent; }

  ObjectStates<>& Cache() const final;
  void SetCache(Ref<ObjectStates<>> cache) final { _cache = cache; }
  ObjectStates<>& RuntimeCache() const final;
  void SetRuntimeCache(Ref<ObjectStates<>> cache) final { _runtimeCache = cache; }
  ::Guid Guid() const final { return _guid; }
  void SetGuid(::Guid guid) final { _guid = guid; }
  ::Guid SceneGuid() const final { return _sceneGuid ? _sceneGuid : _guid; }
  void UseScopedGuid(::Guid guid) final {
    _sceneGuid = SceneGuid();
    _guid = guid;
  }

 protected:
  explicit SavedFlag(bool persistent = true) : _persistent(persistent) {}
  void DescribeGuid(Fields& f);  // for objects that are always saved
  void DescribeFlag(Fields& f);

 private:
  ::Guid _guid;
  ::Guid _sceneGuid;  // the GUID from the scene file, if UseScopedGuid has replaced it
  bool _persistent;
  bool _sharesGuid = false;                   // true: the content check accepts another object with this GUID
  Ref<ObjectStates<>> _cache, _runtimeCache;  // null: those of the current hero
};
