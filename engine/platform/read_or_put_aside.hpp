// Reading files that the game can do without.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/platform/files.hpp"

namespace Files {
// Calls `take` with the text if the file exists. A file that can't be read, or that `take` refuses with an exception,
// is logged and moved aside as ….damaged, so that it stands in nobody's way.
void ReadOrPutAside(const Path& file, FunctionRef<void(std::string text)> take);
}  // namespace Files
