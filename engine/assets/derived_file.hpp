// A file of the content that follows from the scenes, and would drift if people wrote it. The content check shows it
// every scene and then compares: a file that differs is a problem, or is written anew along with the GUIDs.
#pragma once
#include <memory>
#include <string>
#include <vector>

class Scene;

class DerivedFile {
 public:
  virtual ~DerivedFile() = default;
  virtual std::string Path() const = 0;  // in the content folder; a folder without the file doesn't get it
  virtual void Note(const Scene& scene) = 0;
  virtual std::string Text() const = 0;

  // In a .cpp: `const bool isKnown = DerivedFile::Register<SpotList>();`
  template <class T> static bool Register() {
    Kinds().push_back([]() -> std::unique_ptr<DerivedFile> { return std::make_unique<T>(); });
    return true;
  }
  static std::vector<std::unique_ptr<DerivedFile> (*)()>& Kinds() {
    static std::vector<std::unique_ptr<DerivedFile> (*)()> kinds;
    return kinds;
  }
};
