// One description a class serves reading, writing, copying and checking:
//
//   void Describe(Fields& f) override {
//     Weapon::Describe(f);
//     f("drawTime", _drawTime);
//     f("string", _string, Fill::Child);
//   }
//
// It names the same members of the object in the same order every time: no conditions, no temporaries. Files use the
// names; what a file leaves out keeps the value that the constructor gave it.
//
// Fields can be bool, numbers, texts, Names, Guids, dates and spans, vectors, rotations, colours, scoped enumerations,
// Ref<T> (to objects and components of the same file and to assets; T may be an interface), Ptr<T> and AssetRef<T> (to
// assets), records with a `void Describe(Fields&)` of their own, and std::vector and std::optional of all these. Any
// other type becomes one by two functions beside it:
//
//   void ReadValue(Range& to, const JsonNode& from, DataReader& reader);  // data_reader.hpp
//   void WriteValue(const Range& from, DataWriter& writer);               // data_writer.hpp
#pragma once
#include "engine/data/value_ops.hpp"

// What becomes of a reference, text or Guid that the file leaves out.
enum class Fill : uint8_t {
  None,      // it stays empty
  Required,  // an error that names file, object and field
  Self,      // the first fitting component of the same object, else an error
  Child,     // the first below the object, itself included; for a list all of them
  Parent,    // the nearest above the object, itself included
  Scene,     // the first in the same scene or template; for a list all of them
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
