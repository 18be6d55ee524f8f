// JSON that a tool puts together and changes before it writes it.
#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/data/json_node.hpp"

struct RecordForm {
  size_t Width = 180;
  bool EndsOnOwnLine = false;  // whether a closing bracket gets its own line, if its list or object takes several
};

class Record {
 public:
  using List = std::vector<Record>;
  using Members = std::vector<std::pair<std::string, Record>>;

  Record() : _value(Members()) {}
  Record(std::string_view text);
  Record(const char* text) : Record(std::string_view(text)) {}
  Record(const std::string& text) : Record(std::string_view(text)) {}
  Record(double number);
  Record(std::integral auto number) : _value(std::to_string(number)) {}
  Record(bool yes) : _value(std::string(yes ? "true" : "false")) {}
  Record(List items) : _value(std::move(items)) {}
  static Record From(const JsonNode& node);
  static Record Of(std::string_view json) { return From(JsonDocument(json).Root()); }

  Record& operator[](std::string_view member);  // added if it isn't there
  const Record* Find(std::string_view member) const;
  void Remove(std::string_view member);
  Members& All() { return std::get<Members>(_value); }
  List& Items();             // turns the record into an empty list if it isn't a list
  std::string Text() const;  // empty if the record isn't a string

  // Returns the JSON text. A list or object that doesn't fit into one line has a line for each item or member.
  std::string Print(size_t indent = 0, RecordForm form = {}) const;

 private:
  std::string Line() const;
  std::variant<std::string, List, Members> _value;  // a string contains finished JSON
};
