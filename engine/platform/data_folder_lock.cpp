/*
 * Holds an exclusive lock on the data folder itself for as long as the object lives, and finds out
 * by writing and deleting a small file whether saves can be written there.
 */
#include "engine/platform/data_folder_lock.hpp"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/platform/app_paths.hpp"
#include "engine/platform/files.hpp"

DataFolderLock::DataFolderLock(const std::filesystem::path& folder)
    : _handle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
  if (_handle < 0) AppPaths::RefuseUnwritable(folder, {errno, std::generic_category()});
  // Any other failure means a file system without locks, which is no reason not to play.
  if (flock(_handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    // The destructor doesn't run when the constructor throws, so the handle is closed by hand.
    close(_handle);
    throw std::runtime_error(fmt::format("The game is already running with the saves in {}.", folder.string()));
  }
  try {
    const auto probe = folder / "write-test";
    Files::Append(probe, "?");
    Files::Remove(probe);
  } catch (const std::filesystem::filesystem_error& error) {
    close(_handle);
    AppPaths::RefuseUnwritable(folder, error.code());
  }
}

DataFolderLock::~DataFolderLock() { close(_handle); }
