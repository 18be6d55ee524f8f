// All that the game keeps between two sessions.
#pragma once
#include <vector>

#include "game/save/schema/hero/character_storage.hpp"
#include "game/save/schema/shared/shared_storage.hpp"

// The trees live as long as the game: loading, deleting or choosing a hero changes what is in them.
struct Storage : Entity {
  Storage(Ptr<::SharedStorage> sharedStorage, std::vector<Ptr<::CharacterStorage>> characterStorage)
      : SharedStorage(std::move(sharedStorage)), CharacterStorage(std::move(characterStorage)) {}

  const Ptr<::SharedStorage> SharedStorage;
  const std::vector<Ptr<::CharacterStorage>> CharacterStorage;  // by the slots of the heroes

  // The hero who is played. A save that names none of them means the first.
  int SelectedIndex() const;
  ::CharacterStorage& CurrentCharacterStorage() const;
  void SelectCharacter(const ::CharacterStorage& character);
};
