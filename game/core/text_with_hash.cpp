/*
 * Appends a mark and the MD5 digest to a text, and returns such a text only if its digest still
 * matches.
 */
#include "game/core/text_with_hash.hpp"

#include "game/core/crypto.hpp"

std::string TextWithHash::Of(std::string_view text) {
  return fmt::format("{}{}{}", text, Mark, Crypto::GetMD5Hash(text));
}

std::optional<std::string> TextWithHash::Intact(std::optional<std::string> file) {
  const size_t mark = file ? file->rfind(Mark) : std::string::npos;  // the last one, since the text may contain it too
  if (mark == std::string::npos) return std::nullopt;
  const std::string_view text(file->data(), mark), hash = std::string_view(*file).substr(mark + Mark.size());
  if (Crypto::GetMD5Hash(text) != hash) return std::nullopt;
  // The file may shrink only now, since `text` and `hash` are views into it.
  file->resize(mark);
  return file;
}
