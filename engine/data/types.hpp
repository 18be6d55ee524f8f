// Registers the classes that files name or that fields refer to, interfaces included:
//
//   REGISTER_TYPE(RopeBridge);  // in the .cpp
//
// Other classes need it only if code looks them up through RegisteredType<T> (value_ops.hpp).
#pragma once
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/cast.hpp"
#include "engine/core/entity.hpp"
#include "engine/data/fields.hpp"

struct AssetClass;
struct ComponentClass;

struct TypeInfo {
  template <class T> struct For {};
  template <class T> TypeInfo(std::string_view name, For<T>)
      : Name(name),
        Cast([](Entity* object) -> void* { return As<T>(object); }),
        EntityOf([](void* object) { return Detail::Behind<Entity>(static_cast<T*>(object)); }) {
    constexpr bool isMade = !std::is_abstract_v<T> && requires { T::template Registered<T>(*this); };
    if constexpr (isMade) T::template Registered<T>(*this);  // Component and Asset have it
    Register(RegisteredType<T>);
  }
  TypeInfo(const TypeInfo&) = delete;

  std::string_view Name;
  void* (*Cast)(Entity* object);  // to this class or interface; null if the object isn't one
  Entity* (*EntityOf)(void* object);

  const ComponentClass* Component = nullptr;  // how components of this class are made
  const AssetClass* Asset = nullptr;          // how assets of this class are made
  bool IsTransform = false;

  static const TypeInfo* Find(std::string_view name);
  static const std::vector<const TypeInfo*>& All();  // sorted by name

 private:
  void Register(const TypeInfo*& slot);
};

#define REGISTER_TYPE(T) static const TypeInfo RegisteredTypeOf##T(#T, TypeInfo::For<T>())
