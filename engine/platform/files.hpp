// Changes of files that survive a crash. All of them throw std::filesystem::filesystem_error when they fail, and any
// thread may use them.
#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Files {
using Path = std::filesystem::path;

std::optional<std::string> Read(const Path& file);  // none if there is no such file

// Returns once the text is on the device. A crash meanwhile leaves a part of it, so this is for new files: to change
// one that matters, write it atomically, which leaves the old text or the new one.
void WriteFlushed(const Path& file, std::string_view text);
void WriteAtomically(const Path& file, std::string_view text);
void Append(const Path& file, std::string_view text);

void Move(const Path& from, const Path& to);  // in one step, also over an existing file
void Copy(const Path& from, const Path& to);  // not in one step; for files that fit into memory
bool Remove(const Path& file);                // false if there was none

// Puts `next` in the place of `file`, which becomes the backup. At every moment there is a whole `file`. Throws with
// nothing lost where the file system has no hard links.
void ReplaceKeepingBackup(const Path& next, const Path& file, const Path& backup);

// A file that is written piece by piece.
class Writer {
 public:
  enum Start { Anew, AtItsEnd };
  Writer(Path file, Start start);
  Writer(Writer&& other) noexcept;
  ~Writer();
  void Write(std::string_view text);
  void Flush();  // to the device
  void Close();  // tells of late errors, which the destructor doesn't

 private:
  Path _file;
  int _handle;
};

constexpr int64_t UnknownSpace = INT64_MAX;
int64_t FreeBytes(const Path& folder);  // what the program may still write there, also if the folder isn't made yet

// Whether a name from outside names a file of the folder it is appended to and nothing else.
bool IsPlainName(std::string_view name);

// Called before every single change of the disk, on the thread that makes it. Tests throw here.
inline std::atomic<void (*)()> BeforeChange = nullptr;
}  // namespace Files
