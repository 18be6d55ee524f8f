#include "game/save/schema/unsaved_play_time.hpp"

#include <vector>

#include "engine/core/start_up.hpp"

namespace {
struct Accrual {
  Ref<const PropertiesContainer> Tree;
  Callback<void()> Accrue;
};
std::vector<Accrual> _accruals;

START_UP(ResetStatics, &UnsavedPlayTime::Reset);
}  // namespace

void UnsavedPlayTime::Register(const PropertiesContainer& tree, Callback<void()> accrue) {
  std::erase_if(_accruals, [&](auto& other) { return !other.Tree || other.Tree == &tree; });
  _accruals.push_back({&tree, std::move(accrue)});
}

void UnsavedPlayTime::AccrueInto(const PropertiesContainer& tree) {
  for (auto& accrual : _accruals)
    if (accrual.Tree == &tree) {
      Guarded([accrue = accrual.Accrue] { accrue(); });
      return;
    }
}

void UnsavedPlayTime::Reset() { _accruals.clear(); }
