// Texts made small for their journey: gzip, written as Base64.
#pragma once
#include <string>
#include <string_view>

namespace CompressionHelper {
std::string Compress(std::string_view text);
std::string Decompress(std::string_view compressedText);  // throws if it is damaged, or larger than any save
}  // namespace CompressionHelper
