// What the savers know of the device and the build that they run on.
#pragma once
#include <filesystem>
#include <string>

#include "engine/core/date_time.hpp"

struct SaveDevice {
  std::filesystem::path DataFolder;
  std::string AppVersion, Model;
  DateTime (*UtcNow)() = &DateTime::UtcNow;  // the machine's clock: saving can't wait for trusted time
};
