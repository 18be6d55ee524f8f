// Reads the values of objects from JSON.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/data/fields.hpp"
#include "engine/data/json_node.hpp"

class Entity;

// Finds the objects that references name. The asset layer implements it.
class References {
 public:
  // Returns the object that `text` names, or one that stands in for it. If there is neither, reports a problem to the
  // reader and returns null.
  virtual Entity* Find(std::string_view text, const TypeInfo& wanted, DataReader& reader) = 0;

  // For fields that keep the text and load the asset later: reports a problem if that would fail.
  virtual void Check(std::string_view text, const TypeInfo* wanted, DataReader& reader) = 0;

  // Called for an empty field that the text leaves out, unless its Fill is None. If it is Required, null counts as left
  // out.
  virtual void FillIn(void* object, const FieldTable::Field& field, const JsonNode& record, DataReader& reader);

 protected:
  ~References() = default;
};

// Reads JSON into objects. Collects what is wrong in the text, each problem with its place, and goes on reading.
class DataReader {
 public:
  std::string Source;                 // the prefix of each problem, usually the file's name
  std::vector<std::string> Problems;  // "items.json: Sword.damage[0].type should be a name"
  bool IgnoresUnknown = false;        // ignores members that are no fields: for texts from outside

  explicit DataReader(std::string source, References* references = nullptr)
      : Source(std::move(source)), _references(references) {}

  template <class T> void Read(T& to, const JsonNode& from) { Read(&to, from, OpsFor<T>::Value); }
  void Read(void* to, const JsonNode& from, const ValueOps& type);

  // Members that are no fields go to `others`, which returns whether it knows them.
  using Others = FunctionRef<bool(std::string_view name, const JsonNode& value)>;
  void ReadFields(void* object, const JsonNode& from, const FieldTable& fields, Others others = {});

  // For types with a ReadValue function of their own.
  void ReadItems(const JsonNode& list, FunctionRef<void(size_t index, const JsonNode& item)> read);
  void Expected(std::string_view what) { Problem("should be " + std::string(what)); }  // "a number"
  void Problem(std::string_view what);
  void CheckAsset(std::string_view key, const TypeInfo* wanted) {
    if (_references) _references->Check(key, wanted, *this);
  }

  // While a Step exists, problems are reported for this member or item of the value that is being read.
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

// Reads a text from outside, and ignores unknown members. Throws std::runtime_error if the text isn't JSON or its
// values don't fit the type.
void ReadJson(std::string_view text, void* to, const ValueOps& type);
template <class T> T ReadJson(std::string_view text) {
  T value;
  ReadJson(text, &value, OpsFor<T>::Value);
  return value;
}
