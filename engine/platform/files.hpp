// Reading and changing files, with functions for changes that survive a crash. They throw
// std::filesystem::filesystem_error when they fail, and any thread may use them.
#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Files {
using Path = std::filesystem::path;

std::optional<std::string> Read(const Path& file);  // nullopt if there is no such file

// WriteFlushed returns once the text is on the device. A crash meanwhile leaves a part of it, so it is for new files.
// To change a file that matters, use WriteAtomically: a crash leaves either the old text or the new one.
void WriteFlushed(const Path& file, std::string_view text);
void WriteAtomically(const Path& file, std::string_view text);
void Append(const Path& file, std::string_view text);

void Move(const Path& from, const Path& to);  // atomic, even over an existing file
void Copy(const Path& from, const Path& to);  // not atomic; for files that fit into memory
bool Remove(const Path& file);                // false if there was none

// Puts `next` in the place of `file`, which becomes the backup. At every moment there is a complete `file`. On file
// systems without hard links it throws, and nothing is lost.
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
  void Close();  // throws if the last data can't be written; the destructor ignores such errors

 private:
  Path _file;
  int _handle;
};

constexpr int64_t UnknownSpace = INT64_MAX;
int64_t FreeBytes(const Path& folder);  // what the program may still write there, even if the folder doesn't exist yet

// Whether a name from outside is a plain file name, which can't lead out of the folder that it is appended to.
bool IsPlainName(std::string_view name);

// Called before every single change that these functions make to the disk, on the calling thread. Tests throw here.
inline std::atomic<void (*)()> BeforeChange = nullptr;
}  // namespace Files
