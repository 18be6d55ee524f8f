// The stamp of a save tree: which version of the game wrote it last, and on which device.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class PropertiesContainer;
struct CloudServices;

namespace SaveVersion {
CloudServices* ServicesOf(const PropertiesContainer& tree);  // null unless it is the shared tree or a hero's

void Stamp(PropertiesContainer& tree, std::string version, std::string device);  // raises no change event
void NotePlay(CloudServices& services);  // part of Stamp: play time that no other device has noted counts as this one's
std::string Of(const PropertiesContainer& tree);
bool IsStampedWith(const PropertiesContainer& tree, std::string_view version, std::string_view device);

// The following may be called on any thread.
bool IsNewer(std::string_view savedBy, std::string_view running);        // false if either is no version
std::optional<std::vector<int64_t>> TryParse(std::string_view version);  // "3.0-beta.7" is 3, 0, 7
std::string WithoutStamp(std::string_view json);
}  // namespace SaveVersion
