// The player's save trees: one for each hero, and one that all heroes share.
#pragma once
#include <vector>

#include "game/save/schema/hero/character_storage.hpp"
#include "game/save/schema/shared/shared_storage.hpp"

// The trees exist until the game ends: loading, deleting or choosing a hero only changes their contents.
struct Storage : Entity {
  Storage(Ptr<::SharedStorage> sharedStorage, std::vector<Ptr<::CharacterStorage>> characterStorage)
      : SharedStorage(std::move(sharedStorage)), CharacterStorage(std::move(characterStorage)) {}

  const Ptr<::SharedStorage> SharedStorage;
  const std::vector<Ptr<::CharacterStorage>> CharacterStorage;  // one for each hero slot, in order

  // The hero who is played, or the first hero if the saved index is invalid.
  int SelectedIndex() const;
  ::CharacterStorage& CurrentCharacterStorage() const;
  void SelectCharacter(const ::CharacterStorage& character);
};
