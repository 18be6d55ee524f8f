// Compresses texts for uploads, with gzip and Base64.
#pragma once
#include <string>
#include <string_view>

namespace CompressionHelper {
std::string Compress(std::string_view text);
std::string Decompress(std::string_view compressedText);  // throws if it is damaged or unpacks to over 16 MiB
}  // namespace CompressionHelper
