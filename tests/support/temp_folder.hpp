// An empty folder that goes with the test.
#pragma once
#include <unistd.h>

#include <filesystem>

struct TempFolder {
  std::filesystem::path Path;
  TempFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no place for temporary files");
    Path = name;
  }
  ~TempFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(Path, ignored);
  }
  TempFolder(const TempFolder&) = delete;
  std::filesystem::path operator/(const std::filesystem::path& name) const { return Path / name; }
};
