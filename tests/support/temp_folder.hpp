// An empty folder that is deleted with this object.
#pragma once
#include <unistd.h>

#include <filesystem>

struct TempFolder {
  std::filesystem::path Path;
  TempFolder() : TempFolder(std::filesystem::temp_directory_path()) {}
  static TempFolder InMemory() {  // on a RAM disk if there is one, for tests that flush thousands of files
    return access("/dev/shm", W_OK) == 0 ? TempFolder("/dev/shm") : TempFolder();
  }
  explicit TempFolder(const std::filesystem::path& parent) {
    std::string name = (parent / "test-XXXXXX").string();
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
