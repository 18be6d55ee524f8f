/*
 * Makes the decisions behind pack downloads without keeping any state: callers hand in the sizes
 * and checksums as functions, and get back lists, byte counts or a verdict. For a request, the
 * result of Union goes through Missing to MissingBytes, which tells how much is left to fetch. For
 * a failed transfer, Classify turns the outcome into an error that ShouldRetry judges, and
 * RetryAfter reads the server's wish that RetryDelay takes into account. Cleanup compares the
 * names on the device with the manifest.
 */
#include "game/content/packs/content_pack_plan.hpp"

#include <charconv>

namespace {
std::string LowerCase(std::string_view text) {
  std::string lower(text);
  // std::tolower is undefined for negative values other than EOF, which a plain char can hold,
  // hence the cast to uint8_t.
  std::ranges::transform(lower, lower.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
  return lower;
}

std::string_view WithoutBlanks(std::string_view text) {
  constexpr std::string_view Blanks = " \t\r\n";
  const size_t begin = text.find_first_not_of(Blanks);
  // For " 12 " begin is 1 and the last other character is at 2, so the length is 2 + 1 - 1 = 2.
  // Text of blanks alone gives an empty view.
  return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(Blanks) + 1 - begin);
}

bool MentionsFullDisk(std::string_view error) {
  const std::string lower = LowerCase(error);
  return lower.contains("no space") || lower.contains("disk full") || error.contains("ENOSPC");
}

bool HasFile(const ContentPackManifestEntry& pack, std::string_view name) {
  return std::ranges::find(pack.Files, name, &ContentPackFile::Name) != pack.Files.end();
}
}  // namespace

std::string ContentPackPlan::PartName(std::string_view name) { return std::string(name).append(PartExtension); }
bool ContentPackPlan::IsPart(std::string_view name) { return name.ends_with(PartExtension); }
std::string ContentPackPlan::FileOf(std::string_view name) {
  if (IsPart(name)) name.remove_suffix(PartExtension.size());
  return std::string(name);
}

ContentPackPlan::FileList ContentPackPlan::Union(std::span<const ContentPackManifestEntry> packs) {
  FileList files;
  // The views point into `packs` and not into `files`, whose elements move when the vector grows.
  std::unordered_set<std::string_view> known;
  for (const auto& pack : packs)
    for (const auto& file : pack.Files)
      if (known.insert(file.Name).second) files.push_back(file);
  return files;
}

const ContentPackManifestEntry* ContentPackPlan::PackFor(std::span<const ContentPackManifestEntry> packs,
                                                         std::span<const std::string> bundles) {
  std::vector<std::string_view> needed;
  for (const auto& bundle : bundles)
    if (std::ranges::any_of(packs, [&](const auto& pack) { return HasFile(pack, bundle); })) needed.push_back(bundle);
  if (needed.empty()) return nullptr;

  const ContentPackManifestEntry* smallest = nullptr;
  for (const auto& pack : packs) {
    const bool hasAll = std::ranges::all_of(needed, [&](std::string_view name) { return HasFile(pack, name); });
    // Of two packs with the same size, the strict comparison keeps the earlier one.
    if (hasAll && (!smallest || pack.Bytes() < smallest->Bytes())) smallest = &pack;
  }
  if (smallest) return smallest;
  // The search can't fail, since a name gets into `needed` only if some pack has it. If a is in
  // packs 1 and 2 and b only in pack 3, this returns pack 1.
  return &*std::ranges::find_if(packs, [&](const auto& pack) { return HasFile(pack, needed.front()); });
}

ContentPackPlan::FileList ContentPackPlan::FilesOf(const ContentPackManifestEntry* pack,
                                                   std::span<const std::string> bundles) {
  FileList files;
  // A null pack is allowed, so the result of PackFor can be passed on unchecked.
  if (!pack) return files;
  std::ranges::copy_if(pack->Files, std::back_inserter(files), [&](const ContentPackFile& file) {
    return std::ranges::find(bundles, file.Name) != bundles.end();
  });
  return files;
}

ContentPackPlan::FileList ContentPackPlan::Missing(std::span<const ContentPackFile> files, SizeOfFile sizeOnDisk) {
  FileList missing;
  for (const auto& file : files)
    if (sizeOnDisk(file.Name) != file.Size) missing.push_back(file);
  return missing;
}

bool ContentPackPlan::IsReady(std::span<const ContentPackFile> files, SizeOfFile sizeOnDisk) {
  return std::ranges::all_of(files, [&](const ContentPackFile& file) { return sizeOnDisk(file.Name) == file.Size; });
}

int64_t ContentPackPlan::MissingBytes(std::span<const ContentPackFile> missing, SizeOfFile partSize) {
  int64_t bytes = 0;
  for (const auto& file : missing) {
    // std::clamp requires that the lower bound isn't above the upper one, so a negative size must
    // be stopped before the next line.
    if (file.Size < 0) throw std::invalid_argument(fmt::format("{} has a negative size", file.Name));
    // Only the rest counts: a file of 100 bytes with a part of 40 adds 60. A part size below 0
    // counts as 0, and one above the file's size adds nothing.
    bytes += file.Size - std::clamp<int64_t>(partSize(file.Name), 0, file.Size);
  }
  return bytes;
}

std::vector<std::string> ContentPackPlan::Cleanup(
    const ContentPackManifest& manifest, std::span<const std::string> namesOnDisk,
    FunctionRef<std::optional<std::string>(const std::string& name)> verifiedMd5) {
  // Must outlive `md5s`, whose keys are views of these names.
  const FileList listed = manifest.AllFiles();
  std::unordered_map<std::string_view, std::string> md5s;
  for (const auto& file : listed) md5s.emplace(file.Name, LowerCase(file.Md5));

  std::vector<std::string> deleted;
  for (const auto& name : namesOnDisk) {
    // A part is looked up by the name of its finished file, so "a.part" finds the entry of "a".
    const auto file = md5s.find(FileOf(name));
    // A part of a listed file stays without a look at its MD5, as it is still incomplete. MD5s are
    // compared in lower case on both sides, so the case of the digits doesn't matter.
    const bool stays =
        file != md5s.end() && (IsPart(name) || LowerCase(verifiedMd5(name).value_or("")) == file->second);
    if (!stays) deleted.push_back(name);
  }
  return deleted;
}

ContentPackError ContentPackPlan::Classify(HttpOutcome result, int64_t responseCode, std::string_view error,
                                           int64_t receivedBytes, bool outOfSpace) {
  // Comes first, since a full disk can also end a transfer with one of the results below, and
  // trying again wouldn't help.
  if (outOfSpace || MentionsFullDisk(error)) return ContentPackError::NoSpace;
  if (result == HttpOutcome::ProtocolError) return ContentPackError::Server;
  // If bytes have arrived, there was a connection, so it was lost rather than absent.
  if (result == HttpOutcome::ConnectionError)
    return receivedBytes < 1 ? ContentPackError::NoInternet : ContentPackError::Interrupted;
  return responseCode >= 400 ? ContentPackError::Server : ContentPackError::Interrupted;
}

bool ContentPackPlan::ShouldRetry(ContentPackError error, int64_t responseCode) {
  switch (error) {
    case ContentPackError::NoInternet:
    case ContentPackError::Interrupted:
    case ContentPackError::Corrupted: return true;
    // These codes can pass with time, such as 503. Others, such as 404, would come back on the
    // next attempt.
    case ContentPackError::Server: return responseCode >= 500 || responseCode == 408 || responseCode == TooManyRequests;
    default: return false;
  }
}

TimeSpan ContentPackPlan::RetryDelay(int attempt, int64_t responseCode, std::optional<TimeSpan> retryAfter) {
  // The server can only lengthen the wait: if it asks for 30 s, the wait is 30 s, but if it asks
  // for 5 s, it is still the 11 s of RateLimitWait.
  if (responseCode == TooManyRequests) return std::max(RateLimitWait, retryAfter.value_or(RateLimitWait));
  // Attempts count from 0: the first waits 2 s, the second and later ones 5 s.
  return RetryDelays[size_t(std::clamp(attempt, 0, int(RetryDelays.size()) - 1))];
}

std::optional<TimeSpan> ContentPackPlan::RetryAfter(std::string_view header, DateTime now) {
  const std::string_view text = WithoutBlanks(header);
  if (text.empty()) return std::nullopt;
  int64_t seconds = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), seconds);
  // When a number overflows, from_chars still moves past all its digits, so it ends up here and is
  // refused instead of being read as a date.
  if (end == text.data() + text.size()) {  // a number, though it may be too large
    // With more seconds than this, the multiplication below would overflow.
    constexpr int64_t Longest = std::numeric_limits<int64_t>::max() / TimeSpan::TicksPerSecond;
    if (error != std::errc() || seconds < 0 || seconds > Longest) return std::nullopt;
    return TimeSpan(seconds * TimeSpan::TicksPerSecond);
  }
  const auto date = ReadHttpDate(std::string(text));
  if (!date) return std::nullopt;
  // A date that has already passed means no wait, not a negative one.
  return std::max(TimeSpan(), *date - now);
}

std::string ContentPackPlan::Megabytes(int64_t bytes) { return fmt::format("{:.1f}", double(bytes) / Megabyte); }
int64_t ContentPackPlan::DoneMegabytes(int64_t bytes) { return std::max<int64_t>(0, bytes) / Megabyte; }

std::string ToString(const ContentPackStatus& status) {
  using ContentPackPlan::Megabytes;
  switch (status.State) {
    case ContentPackState::Ready: return fmt::format("{}: ready", status.PackId);
    case ContentPackState::Missing: return fmt::format("{}: missing {} MB", status.PackId, Megabytes(status.Bytes));
    case ContentPackState::Downloading:
      return fmt::format("{}: downloading {:.0f}% of {} MB", status.PackId, status.Progress() * 100,
                         Megabytes(status.Bytes));
    case ContentPackState::Failed: break;
  }
  // Without an HTTP code the brackets hold only the error; with 503, " 503" follows it.
  const std::string code = status.ResponseCode < 1 ? "" : fmt::format(" {}", status.ResponseCode);
  return fmt::format("{}: failed ({}{}) at {} of {} MB", status.PackId, EnumName(status.Error), code,
                     Megabytes(status.DoneBytes), Megabytes(status.Bytes));
}
