// What is known of the machine, read once. Tests and other platforms fill it as they like.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <set>
#include <string>

#include "engine/platform/platform_settings.hpp"

enum class PlatformKind : uint8_t { Linux, Android, IPhone };

struct DeviceFacts {
  PlatformKind Kind = PlatformKind::Linux;
  std::string PlatformName = "Linux", AppVersion, Model, Language;  // the language is a code such as "en"
  std::string Cpu, Gpu, GpuApi;                                     // main sets Gpu and GpuApi, from the renderer
  int CpuCores = 0, CpuMhz = 0, MemoryMb = 0, GpuMemoryMb = 0;      // 0: unknown

  int ApiLevel = 0;                       // Android's; 0 elsewhere
  std::string SocMaker, SocModel, Board;  // Android's build fields
  std::set<std::string> Features;         // Android's system features

  bool IsPhone() const { return Kind == PlatformKind::Android || Kind == PlatformKind::IPhone; }

  std::optional<int64_t> FreeBytesSetting;
  int64_t FreeBytes(const std::filesystem::path& folder) const;  // Files::UnknownSpace if it isn't known

  static DeviceFacts Read(const PlatformSettings& settings);
};
