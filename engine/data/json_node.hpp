// JSON texts that were read: values in the order in which they stand in the text.
#pragma once
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/core/function_ref.hpp"
#include "engine/data/json_text.hpp"

enum class JsonKind : uint8_t { None, Null, Bool, Number, Text, List, Object };

// A value of a JsonDocument, valid as long as the document lives. Its kind is None if there is no such value.
class JsonNode {
 public:
  JsonNode() = default;
  JsonKind Kind() const;
  bool IsNull() const { return Kind() == JsonKind::Null; }
  explicit operator bool() const { return _words[0]; }
  friend bool operator==(const JsonNode&, const JsonNode&) = default;  // the same place in the same document

  // nullopt if the value is of another kind, or doesn't fit.
  std::optional<bool> Bool() const;
  std::optional<int64_t> Int() const;
  std::optional<uint64_t> Unsigned() const;
  std::optional<double> Number() const;
  std::optional<std::string_view> Text() const;

  size_t Count() const;  // of items or members
  void Items(FunctionRef<void(JsonNode item)> visit) const;
  void Members(FunctionRef<void(std::string_view name, JsonNode value)> visit) const;
  JsonNode operator[](std::string_view member) const;

 private:
  friend class JsonDocument;
  friend struct JsonAccess;
  uint64_t _words[2]{};  // the parser's own handle
};

// A parsed JSON text. Throws std::runtime_error if the text is no JSON, mostly with line and column, or if it is nested
// too deeply.
class JsonDocument {
 public:
  explicit JsonDocument(std::string_view text);
  static JsonDocument Load(const std::filesystem::path& file);
  JsonDocument(JsonDocument&&) noexcept;
  ~JsonDocument();

  JsonNode Root() const;
  std::optional<std::vector<JsonText::Step>> WayTo(const JsonNode& node) const;  // nullopt if it is of another document

  static constexpr int MostNested = 100;
  static constexpr size_t MostBytes = size_t(1) << 30;

 private:
  struct Parsed;
  explicit JsonDocument(std::unique_ptr<Parsed> parsed);
  std::unique_ptr<Parsed> _parsed;
};
