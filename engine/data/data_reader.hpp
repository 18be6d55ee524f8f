// Gives objects the values that a JSON text tells.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/data/fields.hpp"
#include "engine/data/json_node.hpp"

class Entity;

// Knows what the texts of references mean: the asset layer does.
class References {
 public:
  // None after it has told the reader what is wrong.
  virtual Entity* Find(std::string_view text, const TypeInfo& wanted, DataReader& reader) = 0;

  // For fields that keep the text and look for the asset later: tells the reader if that won't be found.
  virtual void Check(std::string_view text, const TypeInfo* wanted, DataReader& reader) = 0;

  // For a field that the text leaves out although its class asks for more than Fill::None.
  virtual void FillIn(void* object, const FieldTable::Field& field, const JsonNode& record, DataReader& reader);

 protected:
  ~References() = default;
};

// What is wrong in a text is noted with its place, and reading goes on.
class DataReader {
 public:
  std::string Source;                 // the file, and what is read from it
  std::vector<std::string> Problems;  // "items.json: Sword.damage[0].type should be a name"
  bool IgnoresUnknown = false;        // members that no field has: for texts that others write

  explicit DataReader(std::string source, References* references = nullptr)
      : Source(std::move(source)), _references(references) {}

  template <class T> void Read(T& to, const JsonNode& from) { Read(&to, from, OpsFor<T>::Value); }
  void Read(void* to, const JsonNode& from, const ValueOps& type);

  // Members that are no fields go to `others`, which says whether it knows them.
  using Others = FunctionRef<bool(std::string_view name, const JsonNode& value)>;
  void ReadFields(void* object, const JsonNode& from, const FieldTable& fields, Others others = {});

  // For types that read themselves.
  void ReadItems(const JsonNode& list, FunctionRef<void(size_t index, const JsonNode& item)> read);
  void Expected(std::string_view what) { Problem("should be " + std::string(what)); }  // "a number"
  void Problem(std::string_view what);
  void CheckAsset(std::string_view key, const TypeInfo* wanted) {
    if (_references) _references->Check(key, wanted, *this);
  }

  // While it lives, problems are those of a member or item inside the value being read.
  class Step {
   public:
    Step(DataReader& reader, std::string_view name) : Step(reader, name, 0) {}
    Step(DataReader& reader, size_t index) : Step(reader, {}, index) {}
    Step(const Step&) = delete;
    ~Step() { _reader._step = _above; }

   private:
    friend class DataReader;
    Step(DataReader& reader, std::string_view name, size_t index)
        : _reader(reader), _above(reader._step), _name(name), _index(index) {
      reader._step = this;
    }
    DataReader& _reader;
    const Step* _above;
    std::string_view _name;
    size_t _index;
  };
  std::string Place() const;  // "Sword.damage[0].type"

 private:
  void ReadReference(void* to, const JsonNode& from, const ValueOps& type);
  void ReadEnum(void* to, const JsonNode& from, const ValueOps& type);
  References* _references;
  const Step* _step = nullptr;
};

// A text from outside, of which only the known members count. Throws std::runtime_error for what is no JSON or has
// values of wrong types.
void ReadJson(std::string_view text, void* to, const ValueOps& type);
template <class T> T ReadJson(std::string_view text) {
  T value;
  ReadJson(text, &value, OpsFor<T>::Value);
  return value;
}
