#include "game/save/schema/storage.hpp"

CharacterStorage& Storage::CurrentCharacterStorage() const {
  const auto index = size_t(SharedStorage->SelectedCharacterIndex.Value());
  return *CharacterStorage.at(index < CharacterStorage.size() ? index : 0);
}

void Storage::SelectCharacter(const ::CharacterStorage& character) {
  int index = 0;
  for (size_t i = 0; i < CharacterStorage.size(); ++i)
    if (CharacterStorage[i].Get() == &character) index = int(i);
  SharedStorage->SelectedCharacterIndex = index;
}
