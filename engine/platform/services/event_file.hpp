// A log of events for people and scripts: one JSON object a line.
#pragma once
#include <filesystem>
#include <string_view>

#include "engine/platform/plain_json.hpp"

// A file that has grown to `maxBytes` is renamed to "….old", which replaces the previous old file. An event that can't
// be written is lost, and the error is logged.
class EventFile {
 public:
  explicit EventFile(std::filesystem::path file, int64_t maxBytes = 8 << 20)
      : _file(std::move(file)), _maxBytes(maxBytes) {}
  void Add(std::string_view kind, std::string_view name, const NamedValues& values = {});

 private:
  std::filesystem::path _file;
  int64_t _maxBytes;
};
