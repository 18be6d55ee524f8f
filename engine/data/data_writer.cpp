#include "engine/data/data_writer.hpp"

#include <cstring>

#include "engine/core/ref.hpp"
#include "engine/data/types.hpp"

void DataWriter::WriteFields(const void* object, const FieldTable& fields) {
  for (auto& field : fields.All) {
    Json.Name(field.Name);
    Write(field.In(object), *field.Ops);
  }
}

void DataWriter::Write(const void* value, const ValueOps& type) {
  auto integer = [&] {
    int64_t all = 0;
    std::memcpy(&all, value, type.Size);
    return all;
  };
  const int unused = 64 - int(type.Size) * 8;
  switch (type.Kind) {
    case ValueKind::Bool: Json.Value(*static_cast<const bool*>(value)); return;
    case ValueKind::Int: Json.Value(integer() << unused >> unused); return;
    case ValueKind::Unsigned: Json.Value(uint64_t(integer())); return;
    case ValueKind::Float:
      if (type.Size == sizeof(float)) {
        Json.Value(*static_cast<const float*>(value));
        return;
      }
      Json.Value(*static_cast<const double*>(value));
      return;
    case ValueKind::Text: Json.Value(*static_cast<const std::string*>(value)); return;
    case ValueKind::Enum:
    case ValueKind::Flags: WriteEnum(integer(), type); return;
    case ValueKind::Record:
      Json.BeginObject();
      WriteFields(value, type.FieldsOf(value));
      Json.EndObject();
      return;
    case ValueKind::Reference: WriteReference(value, type); return;
    case ValueKind::Own: type.Write(value, *this); return;
    case ValueKind::List:
    case ValueKind::Optional: break;
  }
  auto items = type.Items(const_cast<void*>(value));
  if (type.Kind == ValueKind::Optional) {
    if (items.Count)
      Write(items.First, *type.Element);
    else
      Json.Raw("null");
    return;
  }
  Json.BeginList();
  for (size_t i = 0; i < items.Count; ++i) Write(items.First + i * type.Element->Size, *type.Element);
  Json.EndList();
}

void DataWriter::WriteReference(const void* value, const ValueOps& type) {
  AnyRef reference;
  std::memcpy(&reference, value, sizeof reference);
  const TypeInfo* target = *type.Target;
  std::string text;
  if (_naming && target && reference.Address && Entity::Lives(reference.Id))
    text = _naming(*target->EntityOf(reinterpret_cast<void*>(reference.Address)));
  if (text.empty())
    Json.Raw("null");
  else
    Json.Value(text);
}

void DataWriter::WriteEnum(int64_t bits, const ValueOps& type) {
  const int unused = 64 - int(type.Size) * 8;
  auto& names = type.Names();
  for (int64_t value : {bits, bits << unused >> unused})  // negative values are sign-extended
    if (auto name = names.NameOf(value); !name.empty()) {
      Json.Value(name);
      return;
    }
  Json.BeginList();
  for (auto& one : names.All())
    if (std::has_single_bit(uint64_t(one.Value)) && one.Value & bits) Json.Value(one.Name);
  Json.EndList();
}

std::string ValueOps::Print(const void* value) const {
  DataWriter writer;
  writer.Write(value, *this);
  std::string_view text = writer.Json.Text();
  if (Kind == ValueKind::Text) return *static_cast<const std::string*>(value);
  if (text.starts_with('"')) return std::string(text.substr(1, text.size() - 2));  // names and dates need no escapes
  return std::string(text);
}
