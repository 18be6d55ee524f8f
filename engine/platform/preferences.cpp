/*
 * Keeps the preferences in memory and writes them back as one JSON object. The file is read once,
 * in the constructor; after that Put and Delete change the map and mark it as changed, and Save
 * does nothing without that mark.
 */
#include "engine/platform/preferences.hpp"

#include "engine/platform/read_or_put_aside.hpp"

Preferences::Preferences(std::filesystem::path file) : _file(std::move(file)) {
  // PlainJson::Read parses the whole text before the first value is inserted, so a damaged file
  // leaves the map empty. Of two equal names the later wins.
  Files::ReadOrPutAside(_file, [&](const std::string& text) {
    for (auto& [key, value] : PlainJson::Read(text)) _values.insert_or_assign(key, value);
  });
}

int Preferences::GetInt(std::string_view key, int absent) const {
  auto found = _values.find(key);
  auto* value = found == _values.end() ? nullptr : std::get_if<int64_t>(&found->second);
  // A number that doesn't fit, such as 3000000000, counts as absent and isn't cut off.
  return value && std::in_range<int>(*value) ? int(*value) : absent;
}

float Preferences::GetFloat(std::string_view key, float absent) const {
  auto found = _values.find(key);
  if (found == _values.end()) return absent;
  if (auto* whole = std::get_if<int64_t>(&found->second)) return float(*whole);
  auto* value = std::get_if<double>(&found->second);
  return value ? float(*value) : absent;
}

std::string Preferences::GetText(std::string_view key, std::string absent) const {
  auto found = _values.find(key);
  auto* value = found == _values.end() ? nullptr : std::get_if<std::string>(&found->second);
  return value ? *value : absent;
}

void Preferences::Put(std::string_view key, PlainValue value) {
  auto [at, isNew] = _values.try_emplace(std::string(key));
  // A new entry holds false, the variant's first type, so it mustn't be compared. The type counts,
  // too: replacing the integer 1 by 1.0 is a change.
  if (!isNew && at->second == value) return;
  at->second = std::move(value);
  _changed = true;
}

void Preferences::Delete(std::string_view key) {
  if (auto found = _values.find(key); found != _values.end()) {
    _values.erase(found);
    _changed = true;
  }
}

void Preferences::Save() {
  if (!_changed) return;
  NamedValues values;
  for (auto& [key, value] : _values) values.push_back({key, value});
  Files::WriteAtomically(_file, PlainJson::Write(values));
  // Reached only if the write didn't throw, so a failed Save is tried again by the next one.
  _changed = false;
}
