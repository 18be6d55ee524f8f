/*
 * Keeps each value in a file named after its key, written under another name first.
 */
#include "game/analytics/uploader/analytics_storage.hpp"

#include "engine/platform/files.hpp"

namespace BigQueryAnalytics {
FileAnalyticsStorage::FileAnalyticsStorage(std::filesystem::path folder) : _folder(std::move(folder)) {
  std::filesystem::create_directories(_folder);
}

std::optional<std::string> FileAnalyticsStorage::Read(std::string_view key) const { return Files::Read(_folder / key); }

void FileAnalyticsStorage::Write(std::string_view key, std::string_view value) {
  const std::filesystem::path next = _folder / fmt::format("{}.next", key);
  Files::Writer writer(next, Files::Writer::Anew);
  writer.Write(value);
  // Closed before the move, so that the text is complete when the file takes over the key's name.
  writer.Close();
  Files::Move(next, _folder / key);
}
}  // namespace BigQueryAnalytics
