/*
 * Keeps finished files, partly downloaded files and the MD5 list side by side in one folder. A
 * download grows the file at PartPath; CommitAsync then checks its size and MD5, renames it and
 * appends a line to the list. The list is read on first use into _verified, which answers from
 * then on. KeepIfSoundAsync hashes a finished file again and deletes it if it doesn't match.
 * Delete can run while a commit is suspended, and the two agree through _committed.
 */
#include "game/content/packs/files/content_pack_folder.hpp"

#include <sstream>

#include "engine/core/log.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/workers.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/platform/read_or_put_aside.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/content/packs/files/content_pack_device.hpp"
#include "game/services/facade.hpp"

namespace fs = std::filesystem;

namespace {
std::optional<fs::path> knownRoot;
START_UP(ResetStatics, [] { knownRoot.reset(); });

int64_t LengthOf(const fs::path& file, int64_t ifMissing) {
  std::error_code error;
  const auto length = fs::file_size(file, error);
  return error ? ifMissing : int64_t(length);
}

// The MD5 comes first because LoadIndex splits at the first blank, so a file name may itself
// contain blanks.
std::string IndexLine(std::string_view name, std::string_view md5) { return fmt::format("{} {}\n", md5, name); }

// Hex digits may differ in case: "AB12" equals "ab12". The cast is needed because tolower is
// undefined for negative chars.
bool IsSameMd5(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return std::tolower(uint8_t(x)) == std::tolower(uint8_t(y)); });
}
}  // namespace

const fs::path& ContentPackFolder::Root() {
  if (!knownRoot) {
    const PlatformHost& host = *Facade::Host;
    const bool isAndroid = host.Device.Kind == PlatformKind::Android;
    knownRoot = (isAndroid ? host.Paths.NoBackup : host.Paths.Data) / FolderName;
  }
  return *knownRoot;
}

bool ContentPackFolder::Contains(std::string_view path) { return path.starts_with(Root().native()); }

// A missing file gives -1, which tells it from an empty one. A missing part gives 0, the offset at
// which its download starts.
int64_t ContentPackFolder::SizeOf(const std::string& name) const { return LengthOf(Folder() / name, -1); }
int64_t ContentPackFolder::PartSizeOf(const std::string& name) const {
  return LengthOf(Folder() / ContentPackPlan::PartName(name), 0);
}

fs::path ContentPackFolder::PartPath(const std::string& name) {
  fs::create_directories(Folder());
  return Folder() / ContentPackPlan::PartName(name);
}

std::vector<std::string> ContentPackFolder::Names() const {
  std::vector<std::string> names;
  std::error_code isMissing;
  for (const auto& entry : fs::directory_iterator(Folder(), isMissing)) {
    std::string name = entry.path().filename().string();
    if (entry.is_regular_file() && name != IndexName) names.push_back(std::move(name));
  }
  return names;
}

int64_t ContentPackFolder::FreeBytes() const {
  // Creates the folder first, so that the query gets a path that exists.
  fs::create_directories(Folder());
  return ContentPackDiskSpace::FreeBytes(Folder());
}

ContentPackFolder::Index& ContentPackFolder::Verified() {
  if (!_verified) {
    // Emplaced before loading, so a failed load isn't repeated at each call.
    _verified.emplace();
    Guarded(this, [&] { LoadIndex(*_verified); });
  }
  return *_verified;
}

void ContentPackFolder::LoadIndex(Index& index) const {
  const fs::path file = Folder() / IndexName;
  std::string list;
  Files::ReadOrPutAside(file, [&](std::string text) { list = std::move(text); });
  std::istringstream text(list);
  int lines = 0;
  for (std::string line; std::getline(text, line); ++lines) {
    // The list is only appended to between rewrites, so a name can occur more than once; its last
    // line wins.
    const size_t blank = line.find(' ');
    if (blank != line.npos && blank > 0) index[line.substr(blank + 1)] = line.substr(0, blank);
  }
  // Delete doesn't touch the list on disk. Lines of deleted files are dropped here, at the next
  // load.
  index.RemoveIf([&](const std::string& name, const std::string&) { return !fs::exists(Folder() / name); });

  constexpr int MostStaleLines = 100;
  const bool isTorn = !list.empty() && !list.ends_with('\n');  // the next line would be appended to the torn one
  // With 5 live files, a list of 105 lines stays as it is and one of 106 is rewritten with 5
  // lines. This bounds its growth without a rewrite at each start.
  if (!isTorn && index.Count() + MostStaleLines >= lines) return;
  std::string live;
  for (const auto& [name, md5] : index) live += IndexLine(name, md5);
  Files::WriteAtomically(file, live);
}

std::optional<std::string> ContentPackFolder::VerifiedMd5(const std::string& name) {
  const std::string* md5 = Verified().Find(name);
  return md5 ? std::optional(*md5) : std::nullopt;
}

// Worker threads flush, rename and list the file: each step may have to wait until another file is flushed, and frames
// mustn't wait. The player may delete the pack meanwhile.
Task<bool> ContentPackFolder::CommitAsync(ContentPackFile file) {
  const fs::path part = Folder() / ContentPackPlan::PartName(file.Name), finished = Folder() / file.Name;
  // A wrong size is noticed before the costly flush and hash.
  if (LengthOf(part, -1) != file.Size) {
    Files::Remove(part);
    co_return false;
  }
  // Has to be set before the first co_await: Delete clears it, which is how this coroutine learns
  // of a deletion while it was suspended.
  _committed[file.Name] = true;
  // The data must reach the disk before the rename, or a power cut could leave a finished name
  // with incomplete content.
  co_await Workers::Run([part] { Files::Writer(part, Files::Writer::AtItsEnd).Flush(); });
  const std::string md5 = co_await Codec::Md5HexOfFile(part);
  const bool isSound = IsSameMd5(md5, file.Md5) && _committed.Has(file.Name);
  co_await Workers::Run([isSound, part, finished, index = Folder() / IndexName, line = IndexLine(file.Name, md5)] {
    if (!isSound) {
      Files::Remove(part);
      return;
    }
    // A rename can't put a file in place of a directory.
    if (fs::is_directory(finished)) fs::remove_all(finished);
    fs::rename(part, finished);  // replaces an older file
    // Appended only after the rename. If the process stops in between, the list lacks the new MD5,
    // which CheckAsync can add later; the other way round it would vouch for a file that isn't
    // there yet.
    Files::Append(index, line);
  });
  // Asks a second time, since Delete may have run during the rename. In that case the finished
  // file is removed below, and the line already appended goes at the next load.
  const bool isWanted = _committed.Remove(file.Name);
  if (!isSound) co_return false;
  if (isWanted)
    Verified()[file.Name] = md5;
  else
    Files::Remove(finished);
  co_return isWanted;
}

// Checks each file only once a launch, however many callers wait for it. After Delete it is checked again.
Task<bool> ContentPackFolder::KeepIfSoundAsync(ContentPackFile file) {
  // Stores the task and not its result, so callers that arrive during the check share it.
  if (const Task<bool>* known = _checks.Find(file.Name)) return *known;
  const Task<bool> check = CheckAsync(file);
  _checks[file.Name] = check;
  return check;
}

Task<bool> ContentPackFolder::CheckAsync(ContentPackFile file) {
  std::string md5;
  try {
    md5 = co_await Codec::Md5HexOfFile(Folder() / file.Name);
  } catch (const std::exception& error) { Log::Warning("ContentPackFolder: {}", error.what()); }
  if (!IsSameMd5(md5, file.Md5)) {
    Log::Warning("ContentPackFolder: {} is damaged", file.Name);
    Guarded(this, [&] { Delete(file.Name); });
    co_return false;
  }
  if (VerifiedMd5(file.Name) != md5) {  // the list was wrong, not the file
    Verified()[file.Name] = md5;
    Guarded(this, [&] { Files::Append(Folder() / IndexName, IndexLine(file.Name, md5)); });
  }
  co_return true;
}

// Forgets the stored check too, so a file downloaded again under this name is hashed afresh.
void ContentPackFolder::Delete(const std::string& name) {
  _checks.Remove(name);
  Verified().Remove(name);
  _committed.Remove(name);
  Files::Remove(Folder() / name);
  Files::Remove(Folder() / ContentPackPlan::PartName(name));
}
