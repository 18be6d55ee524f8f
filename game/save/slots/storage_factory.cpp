#include "game/save/slots/storage_factory.hpp"

#include "game/core/observable_tree_serializer.hpp"

void IStorageFactory::Renew(PropertiesContainer& tree) const {
  const std::string anew = ObservableTreeSerializer().ToJson(*CreateStorage(), SkipStorageAll);
  std::vector<Ref<ItemsContainer<>>> containers;  // gathered first: clearing one takes away those inside it
  for (auto& container : tree.Query<ItemsContainer<>>()) containers.push_back(&container);
  for (auto container : containers)
    if (container) container->ClearItems();
  tree.RestoreToDefaultValues();
  ObservableTreeSerializer().FromJsonOverride(anew, tree, SkipStorageAll);  // with the items that it has from the start
}

Ptr<PropertiesContainer> SharedStorageFactory::CreateStorage() const { return Make<SharedStorage>(Id()); }
Ptr<PropertiesContainer> CharacterStorageFactory::CreateStorage() const { return Make<CharacterStorage>(Id()); }
