// Compresses texts for uploads, with gzip and Base64.
#pragma once
#include <string>
#include <string_view>

namespace CompressionHelper {
std::string Compress(std::string_view text);
std::string Decompress(std::string_view compressedText);  // throws if the text is damaged or larger than any save
}  // namespace CompressionHelper
