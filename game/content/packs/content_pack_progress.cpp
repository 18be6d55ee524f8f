/*
 * Adds up the downloads of several packs into one progress by keeping, for each pack, the bytes of
 * earlier runs apart from those of the last one. Track registers a pack, and Update then moves its
 * counts according to the change from the previous state to the new one. The totals are sums over
 * these counts, while the questions about state read the last status.
 */
#include "game/content/packs/content_pack_progress.hpp"

void ContentPackProgress::Track(const ContentPackStatus& status) {
  if (!status.PackId.empty())
    _packs.Add(status.PackId, {.Status = {.PackId = status.PackId, .State = ContentPackState::Missing}});
  Update(status);
}

bool ContentPackProgress::Update(const ContentPackStatus& status) {
  Pack* pack = _packs.Find(status.PackId);
  if (!pack) return false;
  const bool wasRunning = pack->Status.State == ContentPackState::Downloading;
  switch (status.State) {
    case ContentPackState::Ready: pack->RunDone = pack->RunBytes; break;
    case ContentPackState::Missing:
      // Gives the total a size before the first run. Later the counts of the last run are kept, so
      // a cancelled download doesn't lose its progress.
      if (!wasRunning && pack->RunBytes == 0) pack->RunBytes = status.Bytes;
      break;
    case ContentPackState::Downloading:
      // A new run reports only what is left. If 40 of 100 bytes were done, Base becomes 40 and the
      // new run brings 60, so the total stays 100.
      if (!wasRunning) pack->Base += pack->RunDone;
      [[fallthrough]];
    case ContentPackState::Failed:
      pack->RunBytes = status.Bytes;
      pack->RunDone = status.DoneBytes;
      break;
  }
  pack->Status = status;
  return true;
}

std::vector<std::string> ContentPackProgress::PackIds() const {
  std::vector<std::string> ids;
  for (const auto& [id, pack] : _packs) ids.push_back(id);
  return ids;
}

int64_t ContentPackProgress::Bytes() const {
  int64_t bytes = 0;
  for (const auto& [id, pack] : _packs) bytes += pack.Base + pack.RunBytes;
  return bytes;
}

int64_t ContentPackProgress::DoneBytes() const {
  int64_t bytes = 0;
  for (const auto& [id, pack] : _packs) bytes += pack.Base + pack.RunDone;
  return bytes;
}

float ContentPackProgress::Fraction() const {
  const int64_t bytes = Bytes();
  // Without bytes to fetch, the fraction is 0, which avoids a division by zero.
  return bytes < 1 ? 0 : float(double(DoneBytes()) / double(bytes));
}

bool ContentPackProgress::IsRunning() const {
  for (const auto& [id, pack] : _packs)
    if (pack.Status.State == ContentPackState::Downloading) return true;
  return false;
}

bool ContentPackProgress::IsReady() const {
  for (const auto& [id, pack] : _packs)
    if (!pack.Status.IsReady()) return false;
  return !_packs.IsEmpty();
}

std::optional<ContentPackStatus> ContentPackProgress::Failure() const {
  for (const auto& [id, pack] : _packs)
    if (pack.Status.State == ContentPackState::Failed) return pack.Status;
  return std::nullopt;
}
