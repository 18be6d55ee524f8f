// Makes the save trees of new games for one slot. They are also used to read other copies of the slot.
#pragma once
#include <string>

#include "game/save/schema/storage.hpp"

class IStorageFactory : public Entity {
 public:
  virtual std::string_view Id() const = 0;  // the key of its trees
  virtual Ptr<PropertiesContainer> CreateStorage() const = 0;
  void Renew(PropertiesContainer& tree) const;  // makes the tree equal to a new one; its listeners stay
};

class SharedStorageFactory final : public IStorageFactory {
 public:
  std::string_view Id() const override { return SharedStorage::Id; }
  Ptr<PropertiesContainer> CreateStorage() const override;
};

class CharacterStorageFactory final : public IStorageFactory {
 public:
  explicit CharacterStorageFactory(std::string slotName) : _slotName(std::move(slotName)) {}
  std::string_view Id() const override { return _slotName; }
  Ptr<PropertiesContainer> CreateStorage() const override;

 private:
  const std::string _slotName;
};
