// The base of what remembers one thing for the hero: that it was lit, pulled, filled or used up.
//
//   class Bell : public Component, public SavedFlag {
//     void Ring() { Flag() = true; }
//     void Describe(Fields& f) override { DescribeFlag(f); }   // "guid" and "persistent"
//   };
#pragma once
#include "engine/core/guid.hpp"
#include "game/dungeons/blocks/block_scoped_guid.hpp"
#include "game/save/schema/world/object_states.hpp"

class Fields;

// A dungeon block lets such an object keep its state in the block's own containers.
class IStateObject {
 public:
  virtual ~IStateObject() = default;
  virtual ObjectStates<>& Cache() const = 0;  // what is saved
  virtual void SetCache(Ref<ObjectStates<>> cache) = 0;
  virtual ObjectStates<>& RuntimeCache() const = 0;  // what starts over at every respawn
  virtual void SetRuntimeCache(Ref<ObjectStates<>> cache) = 0;
};

class IGuidable {
 public:
  virtual ~IGuidable() = default;
  virtual ::Guid Guid() const = 0;
  virtual void SetGuid(::Guid guid) = 0;
};

// Objects with one GUID share their flag: that is how a lever runs an elevator in another scene.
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
  void DescribeGuid(Fields& f);  // for those that are always saved
  void DescribeFlag(Fields& f);

 private:
  ::Guid _guid;
  ::Guid _sceneGuid;  // what the file says, once a dungeon's block has given it another
  bool _persistent;
  bool _sharesGuid = false;                   // on purpose: else the content check takes it for a slip
  Ref<ObjectStates<>> _cache, _runtimeCache;  // none: those of the hero who is played
};
