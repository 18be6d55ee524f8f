/*
 * Gathers facts about a Linux machine from the settings, /sys, /proc, the environment and the C
 * library. A missing file yields an empty text, for which the model and the clock rate have a
 * fallback.
 */
#include "engine/platform/device_facts.hpp"

#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <thread>

#include "engine/platform/files.hpp"

namespace {
const Setting<std::string> Version{"app-version", "1.0.0", "version of the game, as saves hold it"};
const Setting<int64_t> FreeSpace{"free-bytes", "-1", "free space on the disk that the game is told; -1: the real one"};

std::string FirstLine(const char* file) {
  std::string line;
  std::getline(std::ifstream(file) >> std::ws, line);
  return line;
}

// Returns the value from the first processor's line "key   : value".
std::string OfProcessor(std::string_view key) {
  std::ifstream facts("/proc/cpuinfo");
  for (std::string line; std::getline(facts, line);)
    if (size_t colon = line.find(": "); line.starts_with(key) && colon != line.npos) return line.substr(colon + 2);
  return {};
}

std::string Language() {
  // The first variable that is set and not empty decides.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* value = std::getenv(variable); value && *value) {
      // "de_DE.UTF-8" becomes "de"; a value without any of these signs stays whole.
      std::string language = std::string(value).substr(0, std::string_view(value).find_first_of("_.@"));
      return language == "C" || language == "POSIX" ? "en" : language;
    }
  return "en";
}
}  // namespace

DeviceFacts DeviceFacts::Read(const PlatformSettings& settings) {
  DeviceFacts facts;
  facts.AppVersion = settings[Version];
  facts.Model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  if (facts.Model.empty()) facts.Model = "PC";
  facts.Language = ::Language();
  facts.Cpu = OfProcessor("model name");
  // atoi stops at the point, so "2400.000" gives 2400, and an empty text gives 0.
  facts.CpuMhz = std::atoi(OfProcessor("cpu MHz").c_str());
  facts.CpuCores = int(std::thread::hardware_concurrency());
  // 4,194,304 pages of 4,096 bytes make 16,384 MB.
  facts.MemoryMb = int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
  // 0 is a real setting, a full disk; a negative one leaves the question to the disk.
  if (int64_t bytes = settings[FreeSpace]; bytes >= 0) facts.FreeBytesSetting = bytes;
  return facts;
}

int64_t DeviceFacts::FreeBytes(const std::filesystem::path& folder) const {
  return FreeBytesSetting ? *FreeBytesSetting : Files::FreeBytes(folder);
}
