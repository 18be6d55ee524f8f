// The rules for downloading packs, as pure functions.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/date_time.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/platform/net/http_client.hpp"
#include "game/content/packs/content_pack_manifest.hpp"

namespace ContentPackPlan {
using SizeOfFile = FunctionRef<int64_t(const std::string& name)>;
using FileList = std::vector<ContentPackFile>;

inline constexpr std::string_view PartExtension = ".part";
inline constexpr int TooManyRequests = 429;
inline constexpr std::array RetryDelays{TimeSpan(0, 0, 2), TimeSpan(0, 0, 5)};
inline constexpr TimeSpan RateLimitWait(0, 0, 11);

// A file that is still being downloaded has another name on the device.
std::string PartName(std::string_view name);
bool IsPart(std::string_view name);
std::string FileOf(std::string_view name);

FileList Union(std::span<const ContentPackManifestEntry> packs);  // without duplicate names

// Returns the smallest pack that has all of these files, ignoring files that are in no pack. If no pack has them all,
// returns the first pack that has the first file. Null if none of the files is in a pack.
const ContentPackManifestEntry* PackFor(std::span<const ContentPackManifestEntry> packs,
                                        std::span<const std::string> bundles);
FileList FilesOf(const ContentPackManifestEntry* pack, std::span<const std::string> bundles);

FileList Missing(std::span<const ContentPackFile> files, SizeOfFile sizeOnDisk);  // or with a wrong size
bool IsReady(std::span<const ContentPackFile> files, SizeOfFile sizeOnDisk);
int64_t MissingBytes(std::span<const ContentPackFile> missing, SizeOfFile partSize);

// Returns the files on the device that must be deleted: those that the manifest doesn't list, and finished files that
// weren't verified to have the MD5 of the manifest.
std::vector<std::string> Cleanup(const ContentPackManifest& manifest, std::span<const std::string> namesOnDisk,
                                 FunctionRef<std::optional<std::string>(const std::string& name)> verifiedMd5);

ContentPackError Classify(HttpOutcome result, int64_t responseCode, std::string_view error, int64_t receivedBytes,
                          bool outOfSpace);
bool ShouldRetry(ContentPackError error, int64_t responseCode);
TimeSpan RetryDelay(int attempt, int64_t responseCode, std::optional<TimeSpan> retryAfter);
std::optional<TimeSpan> RetryAfter(std::string_view header, DateTime now);  // the wait that the server asks for

std::string Megabytes(int64_t bytes);  // "54.3"
int64_t DoneMegabytes(int64_t bytes);  // rounded down
}  // namespace ContentPackPlan

std::string ToString(const ContentPackStatus& status);  // for the developer console
