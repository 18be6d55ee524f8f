// Each class describes its fields once, for reading, writing, copying and checking:
//
//   void Describe(Fields& f) override {
//     Weapon::Describe(f);
//     f("drawTime", _drawTime);
//     f("string", _string, Fill::Child);
//   }
//
// Describe must name the same members of the object in the same order every time: no conditions, no temporaries. Files
// use the names; what a file leaves out keeps the value that the constructor or a template gave it.
//
// Fields can be bool, numbers, texts, Names, Guids, dates, durations, vectors, rotations, colours, scoped enumerations,
// Ref<T> (to objects and components of the same template or scene and to assets; T may be an interface), Ptr<T> and
// AssetRef<T> (to assets), records with a `void Describe(Fields&)` of their own, and std::vector and std::optional of
// all these. Any other type can be a field if it has these two functions:
//
//   void ReadValue(Range& to, const JsonNode& from, DataReader& reader);  // data_reader.hpp
//   void WriteValue(const Range& from, DataWriter& writer);               // data_writer.hpp
#pragma once
#include "engine/data/value_ops.hpp"

// What an empty field gets if the file leaves it out. In "ui" trees, NameBinding fills references, even a required Ref,
// from objects with the field's name.
enum class Fill : uint8_t {
  None,      // it stays as it is
  Required,  // an error that names file, object and field; but objects of templates need no Guid
  Self,      // the first fitting component of the same object, otherwise an error
  Child,     // the first fitting one in the object or below it; for a list all of them
  Parent,    // the nearest fitting one in the object or above it
  Scene,     // the first fitting one in the same scene or template; for a list all of them
};

class Fields {
 public:
  template <class T> void operator()(std::string_view name, T& field, Fill missing = Fill::None) {
    Add(name, &field, OpsFor<T>::Value, missing);
  }

 private:
  friend class FieldTable;
  Fields(FieldTable& table, const void* object) : _table(table), _object(object) {}
  void Add(std::string_view name, const void* field, const ValueOps& ops, Fill missing);
  FieldTable& _table;
  const void* _object;
};
