#include "engine/assets/asset.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Asset);

const AssetClass& Asset::Class() const {
  if (!_class) throw std::logic_error("an asset is made by Assets::Create");
  return *_class;
}

const FieldTable& Asset::DescribedFields() const {
  return FieldTable::Of(*Class().Fields, this, [](const void* asset, Fields& fields) {
    const_cast<Asset*>(static_cast<const Asset*>(asset))->Describe(fields);
  });
}
