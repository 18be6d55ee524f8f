// Every class that files may name reads what it writes. A new class is tested by being registered.
#include <gtest/gtest.h>

#include "engine/assets/asset.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

namespace {
// Lets a DataReader work with nothing to refer to: no name resolves, and none is reported. Change
// leaves references alone, so the round trip does not depend on them.
struct NoReferences : References {
  Entity* Find(std::string_view, const TypeInfo&, DataReader&) override { return nullptr; }
  void Check(std::string_view, const TypeInfo*, DataReader&) override {}
  void FillIn(void*, const FieldTable::Field&, const JsonNode&, DataReader&) override {}
};

// Sets most values to something other than their defaults.
void Change(void* value, const ValueOps& type) {
  // Anything with items is renewed to hold some and each is changed in turn. An optional has room
  // for just one. The items lie Element->Size bytes apart, starting at First.
  if (type.Items) {
    type.Renew(value, type.Kind == ValueKind::Optional ? 1 : 2);
    auto items = type.Items(value);
    for (size_t i = 0; i < items.Count; ++i) Change(items.First + i * type.Element->Size, *type.Element);
  } else if (type.Describe && type.Kind == ValueKind::Record) {
    for (auto& field : type.FieldsOf(value).All) Change(field.In(value), *field.Ops);
  } else if (type.Names) {
    // If the last name is also the default, the value stays as it was.
    if (!type.Names().All().empty()) type.Parse(type.Names().All().back().Name, value);
  } else if (type.Kind != ValueKind::Reference) {
    // The first text that the type accepts wins and the later ones are not tried. A type that
    // accepts none keeps its value.
    for (auto text : {"true", "17", "[1,2]", "[10,20,30]", "[1,2,3,4]", "6f0c1d5e-0000-4000-8000-00000000000a",
                      "2024-01-08T15:30:00Z", "a \"text\""})
      if (type.Parse(text, value)) return;
  }
}

std::string TextOf(const void* object, const FieldTable& fields) {
  DataWriter writer;
  writer.Json.BeginObject();
  writer.WriteFields(object, fields);
  return std::string(writer.Json.EndObject().Text());
}

// Changes and writes `object`, reads the text into the untouched `other` and writes that too. A
// field lost on the way shows its default in the second text, so comparing texts finds it without
// any type needing an equality operator.
void Check(const TypeInfo& type, void* object, void* other, const FieldTable& fields) {
  for (auto& field : fields.All) Change(field.In(object), *field.Ops);
  std::string text = TextOf(object, fields);
  JsonDocument document(text);
  NoReferences references;
  DataReader reader(std::string(type.Name), &references);
  reader.ReadFields(other, document.Root(), fields);
  EXPECT_EQ(reader.Problems, std::vector<std::string>());
  EXPECT_EQ(TextOf(other, fields), text) << type.Name;
}
}  // namespace

TEST(EveryType, ReadsWhatItWrites) {
  auto& object = SceneObject::MakeTemplate("types");
  for (auto* type : TypeInfo::All()) {
    if (type->Asset) {
      // Two separate instances are needed, since reading back into the changed one would hide a
      // field that is never read.
      auto one = type->Asset->Make(), other = type->Asset->Make();
      Check(*type, one.Get(), other.Get(), one->DescribedFields());
    } else if (type->Component && !type->IsTransform) {
      Component &one = object.Add(*type->Component), &other = object.Add(*type->Component);
      Check(*type, &one, &other, one.DescribedFields());
    }
  }
  object.DestroyNow();
}
