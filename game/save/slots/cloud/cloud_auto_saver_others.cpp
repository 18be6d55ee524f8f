// What passes between a hero and the storage of all changes two slots. Their copies go up one by one, and the
// connection may end in between. So each copy also tells how the others stood then: who takes it gets both sides.
#include "engine/core/log.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/slots/cloud/cloud_auto_saver.hpp"
#include "game/save/slots/cloud/joint_copy.hpp"
#include "game/save/slots/storage_progress_estimate.hpp"

std::string CloudAutoSaver::CloudText() const { return _serializer.ToJson(*_tree, SkipStorageAll | SkipStorageCloud); }

// One text, in which each slot finds itself by its key. It has all, since a copy that the service has accepted may
// still wait on the device for a connection.
std::string CloudAutoSaver::OtherSlots() const {
  std::string all = "{";
  for (auto slot : _slots.All) {
    if (slot.Get() == this || !slot->_isEnabled) continue;
    slot->StampLiveTree();
    const std::string text = slot->CloudText();
    if (all.size() > 1) all += ',';
    all.append(text, 1, text.size() - 2);
  }
  return all + '}';
}

// None if this slot is as far on here.
auto CloudAutoSaver::NewerCopyIn(const std::string& otherSlots) const -> std::optional<CloudCopy> {
  CloudCopy copy = Read(otherSlots);
  if (!_isEnabled || !copy.IsRead ||
      StorageProgressEstimate::ChooseStorage(*_tree, *copy.Tree) == ChosenStorageResult::Local)
    return std::nullopt;
  return copy;
}

// Takes all that is newer in the copy, or nothing while one of those trees is in play. Every deal changes the shared
// slot, so if that isn't newer there, the others don't matter.
bool CloudAutoSaver::TryTake(const CloudCopy& cloud) {
  std::vector<std::pair<Ref<CloudAutoSaver>, CloudCopy>> newer{{this, cloud}};
  const std::string others = JointCopy::OtherSlotsIn(cloud.Text);
  if (IsShared() || _slots.All.front()->NewerCopyIn(others))
    for (auto slot : _slots.All)
      if (slot != this)
        if (auto copy = slot->NewerCopyIn(others)) newer.emplace_back(slot, *std::move(copy));
  if (std::ranges::any_of(newer, [](auto& one) { return one.first->IsInPlay(); })) return false;
  for (auto& [slot, copy] : newer) slot->TakeCloudCopy(copy);
  return true;
}

void CloudAutoSaver::TakeCloudCopy(const CloudCopy& cloud) {
  Log::Info("cloud progress chosen");
  Guarded([&] { _ledger.WriteRecoverySnapshot("pre-cloud", _serializer.ToJson(*_tree, SkipStorageAll)); });
  _serializer.FromJsonOverride(cloud.Text, *_tree, SkipStorageAll | SkipStorageCloud);
}
