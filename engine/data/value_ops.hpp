// Run-time information about the types of fields. OpsFor<T>::Value, or TypeOf<T>(), is that of T.
#pragma once
#include <atomic>
#include <bit>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/cast.hpp"
#include "engine/core/enum_names.hpp"

class Checker;
class DataReader;
class DataWriter;
class Fields;
class JsonNode;
class Shared;
enum class Fill : uint8_t;
struct TypeInfo;
struct ValueOps;
template <class T> class Ptr;
template <class T> class Ref;

// The fields of a class, which are found out once, by calling Describe for one object.
class FieldTable {
 public:
  struct Field {
    std::string_view Name;
    const ValueOps* Ops;
    uint32_t Offset;  // from the start of the object
    Fill Missing;
    bool Plain;  // can be copied as bytes

    void* In(void* object) const { return static_cast<std::byte*>(object) + Offset; }
    const void* In(const void* object) const { return static_cast<const std::byte*>(object) + Offset; }
  };
  struct Slot {  // where a class keeps its table
    std::atomic<const FieldTable*> Table = nullptr;
  };
  static const FieldTable& Of(Slot& slot, const void* object, void (*describe)(const void* object, Fields& fields));

  std::vector<Field> All;
};

struct AnyRef {  // what every Ref consists of
  uintptr_t Address = 0;
  uint64_t Id = 0;
};

enum class ValueKind : uint8_t {
  Bool,
  Int,
  Unsigned,
  Float,
  Text,
  Enum,
  Flags,
  List,
  Optional,
  Record,
  Reference,
  Own,  // read and written by the type's own functions
};

// How the values of one type are read, written and copied. Only those members are set that its kind needs.
struct ValueOps {
  std::string_view Name;
  ValueKind Kind = ValueKind::Own;
  uint32_t Size = 0;
  bool Plain = false;  // can be copied as bytes

  const ValueOps* Element = nullptr;  // for lists; an optional value counts as a list of at most one element
  struct Span {
    std::byte* First;
    size_t Count;
  };
  Span (*Items)(void* list) = nullptr;
  void (*Renew)(void* list, size_t count) = nullptr;  // replaces the old elements by this many new ones

  const EnumNames& (*Names)() = nullptr;  // for enumerations and flags

  void (*Describe)(const void* record, Fields& fields) = nullptr;
  FieldTable::Slot* Table = nullptr;
  void (*Validate)(const void* record, Checker& check) = nullptr;

  const TypeInfo* const* Target = nullptr;  // the class that references lead to; REGISTER_TYPE sets it
  void (*Hold)(void* ptr, AnyRef what, const Shared* holder) = nullptr;  // sets a Ptr

  void (*Read)(void* to, const JsonNode& from, DataReader& reader) = nullptr;
  void (*Write)(const void* from, DataWriter& writer) = nullptr;

  void (*Assign)(void* to, const void* from) = nullptr;  // null: CopyValue copies bytes, fields, items or a Ref

  bool (*IsSet)(const void* value) = nullptr;  // null: IsEmpty looks at items, fields or bytes
  bool IsEmpty(const void* value) const;       // whether it is null, 0, "", or has no items

  const FieldTable& FieldsOf(const void* record) const { return FieldTable::Of(*Table, record, Describe); }
  std::string Print(const void* value) const;
  bool Parse(std::string_view text, void* value) const;  // false if the text means no such value
};

// The TypeInfo that REGISTER_TYPE(T) makes, or null without one. T may be an incomplete type where this is used.
template <class T> inline constinit const TypeInfo* RegisteredType = nullptr;

namespace Detail {
template <class T>
concept ReadsItself = requires(T& value, const JsonNode& node, DataReader& reader) { ReadValue(value, node, reader); };
template <class T>
concept DescribesItself = requires(T& value, Fields& fields) { value.Describe(fields); };

template <class T> inline constinit FieldTable::Slot TableOf;

template <class T> void Assign(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }

template <class T>
concept HasRules = requires(const T& value, Checker& check) { value.Validate(check); };

template <class T>
concept TellsWhetherItIsSet = requires(const T& value) {
  value.IsSet();
};
template <class T> bool IsSet(const void* value) {
  if constexpr (TellsWhetherItIsSet<T>)
    return static_cast<const T*>(value)->IsSet();
  else
    return !(*static_cast<const T*>(value) == T());
}

template <class T> consteval ValueOps MakeOps() {
  ValueOps ops{.Name = NameOf<T>(), .Size = sizeof(T)};
  if constexpr (DescribesItself<T>) {
    ops.Kind = ValueKind::Record;
    ops.Describe = [](const void* record, Fields& fields) {
      const_cast<T*>(static_cast<const T*>(record))->Describe(fields);
    };
    ops.Table = &TableOf<T>;
  }
  if constexpr (HasRules<T>)
    ops.Validate = [](const void* record, Checker& check) { static_cast<const T*>(record)->Validate(check); };
  if constexpr (ReadsItself<T>) {  // a type with references describes itself as well, so that copies refer to copies
    ops.Kind = ValueKind::Own;
    ops.Read = [](void* to, const JsonNode& from, DataReader& reader) {
      ReadValue(*static_cast<T*>(to), from, reader);
    };
    ops.Write = [](const void* from, DataWriter& writer) { WriteValue(*static_cast<const T*>(from), writer); };
    ops.Plain = std::is_trivially_copyable_v<T> && !DescribesItself<T>;
    if (!ops.Plain && !DescribesItself<T>) ops.Assign = &Assign<T>;
  } else if constexpr (std::is_enum_v<T>) {
    ops.Kind = FlagsEnum<T> ? ValueKind::Flags : ValueKind::Enum;
    ops.Names = &EnumNames::Of<T>;
    ops.Plain = true;
  } else
    static_assert(DescribesItself<T>, "this type can't be a field yet: fields.hpp says how it becomes one");
  if constexpr (TellsWhetherItIsSet<T> || (ReadsItself<T> && std::equality_comparable<T>)) ops.IsSet = &IsSet<T>;
  return ops;
}
}  // namespace Detail

template <class T> struct OpsFor {
  static constexpr ValueOps Value = Detail::MakeOps<T>();
};
template <class T> constexpr const ValueOps& TypeOf() { return OpsFor<T>::Value; }

template <class T> struct OpsFor<std::vector<T>> {
  static ValueOps::Span Items(void* list) {
    auto& all = *static_cast<std::vector<T>*>(list);
    return {reinterpret_cast<std::byte*>(all.data()), all.size()};
  }
  static void Renew(void* list, size_t count) { *static_cast<std::vector<T>*>(list) = std::vector<T>(count); }
  static constexpr ValueOps Value{.Name = Detail::NameOf<std::vector<T>>(),
                                  .Kind = ValueKind::List,
                                  .Size = sizeof(std::vector<T>),
                                  .Element = &OpsFor<T>::Value,
                                  .Items = &Items,
                                  .Renew = &Renew};
};

template <class T> struct OpsFor<std::optional<T>> {
  static ValueOps::Span Items(void* value) {
    auto& one = *static_cast<std::optional<T>*>(value);
    return {one ? reinterpret_cast<std::byte*>(&*one) : nullptr, size_t(one.has_value())};
  }
  static void Renew(void* value, size_t count) {
    auto& one = *static_cast<std::optional<T>*>(value);
    if (count)
      one.emplace();
    else
      one.reset();
  }
  static constexpr ValueOps Value{.Name = Detail::NameOf<std::optional<T>>(),
                                  .Kind = ValueKind::Optional,
                                  .Size = sizeof(std::optional<T>),
                                  .Element = &OpsFor<T>::Value,
                                  .Items = &Items,
                                  .Renew = &Renew};
};

template <class T> struct OpsFor<Ref<T>> {
  static constexpr ValueOps Value{.Name = Detail::NameOf<T>(),
                                  .Kind = ValueKind::Reference,
                                  .Size = sizeof(AnyRef),
                                  .Target = &RegisteredType<std::remove_const_t<T>>};
};

template <class T> struct OpsFor<Ptr<T>> {
  static void Hold(void* ptr, AnyRef what, const Shared* holder) {
    *static_cast<Ptr<T>*>(ptr) = Ptr<T>(std::bit_cast<Ref<T>>(what), holder);
  }
  static constexpr ValueOps Value{.Name = Detail::NameOf<T>(),
                                  .Kind = ValueKind::Reference,
                                  .Size = sizeof(Ptr<T>),
                                  .Target = &RegisteredType<std::remove_const_t<T>>,
                                  .Hold = &Hold,
                                  .Assign = &Detail::Assign<Ptr<T>>};
};

// known_values.cpp defines these.
// clang-format off
#define KNOWN(Type) template <> struct OpsFor<Type> { static const ValueOps Value; }
KNOWN(bool);  KNOWN(float);  KNOWN(double);  KNOWN(std::string);  KNOWN(std::vector<bool>);
KNOWN(int8_t);  KNOWN(int16_t);  KNOWN(int32_t);  KNOWN(int64_t);
KNOWN(uint8_t);  KNOWN(uint16_t);  KNOWN(uint32_t);  KNOWN(uint64_t);
KNOWN(class Name);  KNOWN(class Guid);  KNOWN(class DateTime);  KNOWN(class TimeSpan);
KNOWN(struct Vec2);  KNOWN(struct Vec3);  KNOWN(struct Vec4);  KNOWN(struct Quat);  KNOWN(struct Color);
#undef KNOWN
// clang-format on
