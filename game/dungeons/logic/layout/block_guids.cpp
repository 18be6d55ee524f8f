/*
 * Builds each GUID from two 64-bit hashes of the same parts, with a different label for each half.
 * The labels and the order of the parts must stay as they are, or saved GUIDs no longer match.
 */
#include "game/dungeons/logic/layout/block_guids.hpp"

#include "game/dungeons/logic/hash64.hpp"

namespace {
template <class Key> Guid ScopedTo(const Guid& block, const Key& key) {
  return BlockGuids::FromHashes(Hash64::Of(block, "scoped", key), Hash64::Of(block, "scoped-lo", key));
}
}  // namespace

Guid BlockGuids::For(uint64_t stageSeed, std::string_view treeAddress, std::string_view templateGuid) {
  return FromHashes(Hash64::Of(stageSeed, "block", treeAddress, templateGuid),
                    Hash64::Of(stageSeed, "block-lo", treeAddress, templateGuid));
}

Guid BlockGuids::Scoped(const Guid& blockGuid, std::string_view sceneObjectGuid) {
  // Parsing first makes different spellings of one GUID give the same result, since a parsed GUID
  // is hashed in its normal text form.
  auto guid = Guid::Parse(sceneObjectGuid);
  return guid ? ScopedTo(blockGuid, *guid) : ScopedTo(blockGuid, sceneObjectGuid);
}

Guid BlockGuids::Scoped(const Guid& blockGuid, const Guid& sceneObjectGuid) {
  return ScopedTo(blockGuid, sceneObjectGuid);
}

Guid BlockGuids::FromHashes(uint64_t high, uint64_t low) {
  // The first three groups of the text come from `high`, each with its bytes reversed.
  constexpr uint8_t source[8] = {3, 2, 1, 0, 5, 4, 7, 6};
  std::array<uint8_t, 16> bytes;
  for (size_t i = 0; i < 8; ++i) {
    // For `high` 0x0011223344556677, byte 0 has source 3, so the shift is 56 - 24 = 32 and the
    // byte is 0x33.
    bytes[i] = uint8_t(high >> (56 - 8 * source[i]));
    bytes[8 + i] = uint8_t(low >> (56 - 8 * i));
  }
  return Guid(bytes);
}
