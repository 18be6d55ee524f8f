// A content file that is computed from the scenes, not written by hand. The content check calls Note for every scene
// and then compares Text with the file: if they differ, it reports a problem, or writes the file along with the GUIDs.
#pragma once
#include <memory>
#include <string>
#include <vector>

class Scene;

class DerivedFile {
 public:
  virtual ~DerivedFile() = default;
  virtual std::string Path() const = 0;  // in the content folder; a missing file isn't created
  virtual void Note(const Scene& scene) = 0;
  virtual std::string Text() const = 0;

  // In the .cpp of a derived class T: `const bool isKnown = DerivedFile::Register<T>();`
  template <class T> static bool Register() {
    Kinds().push_back([]() -> std::unique_ptr<DerivedFile> { return std::make_unique<T>(); });
    return true;
  }
  static std::vector<std::unique_ptr<DerivedFile> (*)()>& Kinds() {
    static std::vector<std::unique_ptr<DerivedFile> (*)()> kinds;
    return kinds;
  }
};
