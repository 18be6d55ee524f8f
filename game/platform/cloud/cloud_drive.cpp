#include "game/platform/cloud/cloud_drive.hpp"

#include "engine/core/start_up.hpp"

namespace {
bool isDriveOff = false;

void ResetStatics() {
  isDriveOff = false;
  CloudDrive::IsOffChanged.Clear();
}
START_UP(ResetStatics, &ResetStatics);
}  // namespace

bool CloudDrive::IsOff() { return isDriveOff; }

void CloudDrive::Report(bool isOff) {
  if (std::exchange(isDriveOff, isOff) != isOff) IsOffChanged.RaiseLogged();
}
