/*
 * Reads and changes files with system calls. Changes that survive a crash are built from small
 * steps: write a new file beside the old one, flush it, rename it over the old name, flush the
 * folder. Change runs the hook before each step that touches the disk, so a hook that throws
 * leaves the disk as a crash at that point would.
 */
#include "engine/platform/files.hpp"

#include <fcntl.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdio>
#include <memory>
#include <utility>

namespace {
using Files::Path;

// errno is read where Fail is called, so nothing that could overwrite it may come between the
// failed call and this one.
[[noreturn]] void Fail(const char* what, const Path& file, int error = errno) {
  throw std::filesystem::filesystem_error(what, file, std::error_code(error, std::generic_category()));
}
void Change() {
  if (auto* hook = Files::BeforeChange.load()) hook();
}

// Flushes the folder, so that a change of names in it survives a crash. Errors are ignored, since some file systems
// can't do this.
void FlushFolderOf(const Path& file) {
  Change();
  Path folder = file.parent_path();
  int handle = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return;
  ::fsync(handle);
  ::close(handle);
}

void Rename(const Path& from, const Path& to) {
  Change();
  if (::rename(from.c_str(), to.c_str())) Fail("can't move", from);
}

// The new file lies in the same folder, since a rename can't cross file systems: "a.dat" becomes
// "a.dat.new".
Path Aside(Path file) { return file += ".new"; }
}  // namespace

Files::Writer::Writer(Path file, Start start) : _file(std::move(file)) {
  // Removed rather than emptied: after a crash a backup may be another name of the same file.
  if (start == Anew) Remove(_file);
  Change();
  // O_EXCL makes opening fail if somebody created the name again after the removal.
  int how = start == Anew ? O_EXCL : O_APPEND;
  _handle = ::open(_file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | how, 0666);
  if (_handle < 0) Fail("can't create", _file);
}
Files::Writer::Writer(Writer&& other) noexcept
    : _file(std::move(other._file)), _handle(std::exchange(other._handle, -1)) {}
Files::Writer::~Writer() {
  if (_handle >= 0) ::close(_handle);
}

void Files::Writer::Write(std::string_view text) {
  constexpr size_t piece = 16 << 10;  // small enough that tests can let a crash happen in the middle
  while (!text.empty()) {
    Change();
    // The system may take less than it was offered, and the rest goes round again. An interrupted
    // call returns -1, which counts as 0 bytes, so the same piece is repeated.
    ssize_t written = ::write(_handle, text.data(), std::min(text.size(), piece));
    if (written < 0 && errno != EINTR) Fail("can't write", _file);
    text.remove_prefix(size_t(std::max<ssize_t>(written, 0)));
  }
}

void Files::Writer::Flush() {
  Change();
  if (::fsync(_handle)) Fail("can't flush", _file);
}

void Files::Writer::Close() {
  // The handle is given up before the result is known. Otherwise the destructor would close the
  // number again, when another thread may already have it.
  if (::close(std::exchange(_handle, -1))) Fail("can't close", _file);
}

std::optional<std::string> Files::Read(const Path& file) {
  std::unique_ptr<FILE, int (*)(FILE*)> in(std::fopen(file.c_str(), "rbe"), std::fclose);
  if (!in && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
  if (!in) Fail("can't open", file);
  std::string text;
  std::array<char, 1 << 16> buffer;
  while (size_t count = std::fread(buffer.data(), 1, buffer.size(), in.get())) text.append(buffer.data(), count);
  // fread returns 0 at the end and on an error alike.
  if (std::ferror(in.get())) Fail("can't read", file);
  return text;
}

void Files::WriteFlushed(const Path& file, std::string_view text) {
  Writer out(file, Writer::Anew);
  out.Write(text);
  out.Flush();
  out.Close();
}

void Files::WriteAtomically(const Path& file, std::string_view text) {
  // The flush comes before the rename; the other way round, a crash could leave the final name on
  // half a text.
  WriteFlushed(Aside(file), text);
  Move(Aside(file), file);
}

void Files::Append(const Path& file, std::string_view text) {
  Writer out(file, Writer::AtItsEnd);
  out.Write(text);
  out.Close();
}

void Files::Move(const Path& from, const Path& to) {
  Rename(from, to);
  FlushFolderOf(to);
}

void Files::Copy(const Path& from, const Path& to) {
  auto text = Read(from);
  if (!text) Fail("can't copy", from, ENOENT);
  WriteFlushed(to, *text);
}

bool Files::Remove(const Path& file) {
  Change();
  if (!::unlink(file.c_str())) return true;
  if (errno != ENOENT && errno != ENOTDIR) Fail("can't delete", file);
  return false;
}

void Files::ReplaceKeepingBackup(const Path& next, const Path& file, const Path& backup) {
  Path link = Aside(backup);
  // A link left by a crash would make the next one fail.
  Remove(link);
  Change();
  // With text 1 in `file`, 2 in `next` and 0 in `backup`, the link holds 1, the rename puts 1 in
  // place of 0, and the move puts 2 in place of 1.
  if (::link(file.c_str(), link.c_str())) Fail("can't link", file);
  Rename(link, backup);
  Remove(link);  // renaming leaves it if the backup was this very file already
  Move(next, file);
}

int64_t Files::FreeBytes(const Path& folder) {
  std::error_code error;
  // Climbs to the nearest folder that exists: for /a/b/c with only /a there, /a is asked. The path
  // is made absolute so that the climb can reach the root.
  Path existing = std::filesystem::absolute(folder, error);
  while (existing.has_relative_path() && !std::filesystem::exists(existing, error)) existing = existing.parent_path();
  struct statvfs volume;
  if (::statvfs(existing.c_str(), &volume)) return UnknownSpace;
  uint64_t bytes = 0;
  bool tooMany = __builtin_mul_overflow(uint64_t(volume.f_bavail), uint64_t(volume.f_frsize), &bytes);
  return tooMany || bytes > uint64_t(UnknownSpace) ? UnknownSpace : int64_t(bytes);
}

bool Files::IsPlainName(std::string_view name) {
  // The cast keeps bytes of UTF-8 letters from counting as negative, and so as control characters.
  // "a..b" passes, "../a" doesn't.
  return !name.empty() && name.size() <= 255 && name != "." && name != ".." &&
         std::ranges::none_of(name, [](char c) { return c == '/' || c == '\\' || uint8_t(c) < ' '; });
}
