// Which of two copies of a save holds more progress.
#pragma once
#include "engine/core/date_time.hpp"

class PropertiesContainer;

enum class ChosenStorageResult { Local, Cloud };

// For the shared tree and those of the heroes alike; any other is a caller's error.
namespace StorageProgressEstimate {
TimeSpan GetTotalPlayTime(const PropertiesContainer& storage);
void CacheTotalPlayTime(PropertiesContainer& storage, TimeSpan totalPlayTime);

// Anything beats an empty tree; then the later import wins, then the longer play. A tie goes to the local one.
ChosenStorageResult ChooseStorage(const PropertiesContainer& localStorage, const PropertiesContainer& cloudStorage);
}  // namespace StorageProgressEstimate
