// Small values that belong to this device and not to a save.
#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "engine/platform/plain_json.hpp"

class Preferences {
 public:
  // A damaged file is renamed to "….damaged", and all values are absent.
  explicit Preferences(std::filesystem::path file);

  // These return `absent` if there is no such value, or one of another type. GetFloat accepts integers, too.
  int GetInt(std::string_view key, int absent = 0) const;
  float GetFloat(std::string_view key, float absent = 0) const;
  std::string GetText(std::string_view key, std::string absent = {}) const;

  void Set(std::string_view key, int value) { Put(key, int64_t(value)); }
  void Set(std::string_view key, float value) { Put(key, double(value)); }
  void Set(std::string_view key, std::string value) { Put(key, std::move(value)); }
  void Set(std::string_view key, const char* value) { Put(key, std::string(value)); }
  void Delete(std::string_view key);

  // Writes the values if any has changed; throws std::filesystem::filesystem_error if that fails. The program calls it
  // when the focus is lost and at the end, and so does code that can't afford to lose a value.
  void Save();

 private:
  void Put(std::string_view key, PlainValue value);

  std::filesystem::path _file;
  std::map<std::string, PlainValue, std::less<>> _values;
  bool _changed = false;
};
