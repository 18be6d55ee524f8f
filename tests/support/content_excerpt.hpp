// Some files of the real content, for programs that are built without the game and so can't read its classes.
#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/assets/assets.hpp"
#include "tests/support/temp_folder.hpp"

// Opens project.json and these files and folders of `content`, as if there were no others. Keep this object while the
// assets are used.
struct ContentExcerpt {
  TempFolder Folder;
  std::vector<std::string> Problems;

  ContentExcerpt(std::initializer_list<const char*> parts) {
    Link("project.json");
    for (const char* part : parts) Link(part);
    Problems = Assets::Open(Folder.Path);
  }

  // The sample windows of the engine's widgets, with their theme and fonts.
  static ContentExcerpt OfSampleWindows() {
    return {"fonts",           "ui/theme.json",      "ui/icons.json",       "ui/gallery.json",
            "ui/letters.json", "ui/hud-sample.json", "ui/popup-sample.json"};
  }

 private:
  void Link(const std::filesystem::path& part) {
    const auto source = std::filesystem::absolute("content" / part);
    if (std::filesystem::is_directory(source)) {
      for (auto& entry : std::filesystem::directory_iterator(source)) Link(part / entry.path().filename());
      return;
    }
    std::filesystem::create_directories((Folder / part).parent_path());
    std::filesystem::create_symlink(source, Folder / part);
  }
};
