// Where events wait while the game is closed.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace BigQueryAnalytics {
class IAnalyticsStorage {
 public:
  virtual ~IAnalyticsStorage() = default;
  virtual std::optional<std::string> Read(std::string_view key) const = 0;
  virtual void Write(std::string_view key, std::string_view value) = 0;
};

// A file for each key. It is replaced atomically, but its text isn't flushed to the disk, so a power cut may lose
// events.
class FileAnalyticsStorage : public IAnalyticsStorage {
 public:
  explicit FileAnalyticsStorage(std::filesystem::path folder);
  std::optional<std::string> Read(std::string_view key) const override;
  void Write(std::string_view key, std::string_view value) override;

 private:
  std::filesystem::path _folder;
};
}  // namespace BigQueryAnalytics
