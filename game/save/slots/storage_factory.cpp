#include "game/save/slots/storage_factory.hpp"

#include "game/core/observable_tree_serializer.hpp"

void IStorageFactory::Renew(PropertiesContainer& tree) const {
  const std::string anew = ObservableTreeSerializer().ToJson(*CreateStorage(), SkipStorageAll);
  std::vector<Ref<ItemsContainer<>>> containers;  // collected first: clearing a container removes those inside it
  for (auto& container : tree.Query<ItemsContainer<>>()) containers.push_back(&container);
  for (auto container : containers)
    if (container) container->ClearItems();
  tree.RestoreToDefaultValues();
  ObservableTreeSerializer().FromJsonOverride(anew, tree, SkipStorageAll);  // adds the items that a new tree has
}

Ptr<PropertiesContainer> SharedStorageFactory::CreateStorage() const { return Make<SharedStorage>(Id()); }
Ptr<PropertiesContainer> CharacterStorageFactory::CreateStorage() const { return Make<CharacterStorage>(Id()); }
