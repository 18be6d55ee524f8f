#include "game/save/schema/storage.hpp"

int Storage::SelectedIndex() const {
  const int index = SharedStorage->SelectedCharacterIndex;
  return index >= 0 && index < std::ssize(CharacterStorage) ? index : 0;
}

CharacterStorage& Storage::CurrentCharacterStorage() const { return *CharacterStorage.at(size_t(SelectedIndex())); }

void Storage::SelectCharacter(const ::CharacterStorage& character) {
  int index = 0;
  for (size_t i = 0; i < CharacterStorage.size(); ++i)
    if (CharacterStorage[i].Get() == &character) index = int(i);
  SharedStorage->SelectedCharacterIndex = index;
}
