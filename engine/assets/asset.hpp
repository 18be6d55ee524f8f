// Data that files define and many objects share. Each asset is in memory only once.
#pragma once
#include <string>

#include "engine/core/core.hpp"
#include "engine/core/guid.hpp"
#include "engine/data/fields.hpp"

class Asset;
class Checker;

struct AssetClass {
  std::string_view Name;
  Ptr<Asset> (*Make)();
  FieldTable::Slot* Fields;
  Ptr<Asset> (*StandIn)(
      std::string_view key);  // the class's `static Ptr<T> StandIn(std::string_view key)`, if it has one

  template <class T> static const AssetClass& Of();
};

// Made from files (see types.hpp), by Assets::Create or as a copy.
class Asset : public Shared {
 public:
  const std::string& AssetName() const { return _name; }   // some rules of the game depend on it
  const std::string& Address() const { return _address; }  // by which it is loaded; empty if code made it
  std::string LogName() const override { return _name; }

  virtual void Describe(Fields&) {}  // what files may set and copies take over
  // Called when the fields of this asset and of all that it refers to are set; their own OnLoaded may come later.
  // Assets::Create calls it too, before code can set any field.
  virtual void OnLoaded() {}
  virtual void Validate(Checker&) const {}  // rules for authors, called by the content check

  // For content that is too large to stay in memory unused, such as pictures. LoadContent is called when a handle is
  // made while there is no other; an empty task means that there is nothing to load. Assets::UnloadUnused calls
  // FreeContent if nothing refers to the asset any more.
  virtual Task<> LoadContent() { return {}; }
  virtual void FreeContent() {}

  const AssetClass& Class() const;
  const FieldTable& DescribedFields() const;
  template <class T> static void Registered(auto& type) { type.Asset = &AssetClass::Of<T>(); }

 private:
  friend struct AssetClass;
  friend class AssetIndex;
  const AssetClass* _class = nullptr;
  std::string _name, _address;
  Guid _id;
};

template <class T> const AssetClass& AssetClass::Of() {
  static constexpr AssetClass known{Detail::NameOf<T>(),
                                    []() -> Ptr<Asset> {
                                      auto made = ::Make<T>();
                                      made->_class = &Of<T>();
                                      return made;
                                    },
                                    &Detail::TableOf<T>,
                                    [] -> Ptr<Asset> (*)(std::string_view) {
                                      if constexpr (requires { T::StandIn(std::string_view()); })
                                        return [](std::string_view key) -> Ptr<Asset> { return T::StandIn(key); };
                                      else
                                        return nullptr;
                                    }()};
  return known;
}
