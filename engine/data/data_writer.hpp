// Writes the values of objects as JSON: all fields in their order, so that equal objects give equal texts.
#pragma once
#include <functional>
#include <string>

#include "engine/core/json_writer.hpp"
#include "engine/data/fields.hpp"

class Entity;

class DataWriter {
 public:
  using Naming = std::function<std::string(Entity& target)>;  // what to write for a reference; "" writes null
  explicit DataWriter(Naming naming = {}) : _naming(std::move(naming)) {}

  template <class T> void Write(const T& value) { Write(&value, OpsFor<T>::Value); }
  void Write(const void* value, const ValueOps& type);
  void WriteFields(const void* object, const FieldTable& fields);  // as members of the object that was begun

  JsonWriter Json;  // has the written text; types with a WriteValue function of their own add to it

 private:
  void WriteEnum(int64_t bits, const ValueOps& type);
  void WriteReference(const void* value, const ValueOps& type);
  Naming _naming;
};

template <class T> std::string WriteJson(const T& value) {
  DataWriter writer;
  writer.Write(value);
  return std::string(writer.Json.Text());
}
