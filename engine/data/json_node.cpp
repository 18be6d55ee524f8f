/*
 * Parses JSON with simdjson and hands out nodes that hold simdjson's element handles as plain
 * words, so that the header doesn't need the library. A text is parsed into buffers that each
 * thread reuses, and only the used part is copied into the document, to which the nodes then
 * point. If parsing fails, JsonText scans the text again to find the place for the message.
 */
#include "engine/data/json_node.hpp"

#include <simdjson.h>

#include <bit>
#include <cstring>
#include <stdexcept>

#include "engine/platform/files.hpp"

namespace dom = simdjson::dom;

struct JsonDocument::Parsed {
  dom::document Values;
  dom::element Root;
};

// The bit_cast compiles only while simdjson's element is as large as the two words of a node,
// which also keeps the memcpy within them.
struct JsonAccess {
  static dom::element ElementOf(const JsonNode& node) { return std::bit_cast<dom::element>(node._words); }
  static JsonNode NodeOf(dom::element element) {
    JsonNode node;
    std::memcpy(node._words, &element, sizeof element);
    return node;
  }
};

namespace {
template <class T> std::optional<T> Get(const JsonNode& node) {
  T value;
  // An empty node is ruled out first, as its zero words refer to no document. `get` returns an
  // error code, so `!` means that it succeeded.
  return node && !JsonAccess::ElementOf(node).get(value) ? std::optional(value) : std::nullopt;
}
}  // namespace

JsonKind JsonNode::Kind() const {
  if (!*this) return JsonKind::None;
  switch (JsonAccess::ElementOf(*this).type()) {
    case dom::element_type::ARRAY: return JsonKind::List;
    case dom::element_type::OBJECT: return JsonKind::Object;
    case dom::element_type::STRING: return JsonKind::Text;
    case dom::element_type::BOOL: return JsonKind::Bool;
    case dom::element_type::NULL_VALUE: return JsonKind::Null;
    default: return JsonKind::Number;
  }
}

std::optional<bool> JsonNode::Bool() const { return Get<bool>(*this); }
// Whole numbers convert if they fit: 3 can be had as Int, Unsigned and Number, -1 not as Unsigned,
// and 3.0 only as Number.
std::optional<int64_t> JsonNode::Int() const { return Get<int64_t>(*this); }
std::optional<uint64_t> JsonNode::Unsigned() const { return Get<uint64_t>(*this); }
std::optional<double> JsonNode::Number() const { return Get<double>(*this); }
std::optional<std::string_view> JsonNode::Text() const { return Get<std::string_view>(*this); }

size_t JsonNode::Count() const {
  if (auto list = Get<dom::array>(*this)) return list->size();
  if (auto object = Get<dom::object>(*this)) return object->size();
  return 0;
}

void JsonNode::Items(FunctionRef<void(JsonNode)> visit) const {
  if (auto list = Get<dom::array>(*this))
    for (dom::element item : *list) visit(JsonAccess::NodeOf(item));
}

void JsonNode::Members(FunctionRef<void(std::string_view, JsonNode)> visit) const {
  if (auto object = Get<dom::object>(*this))
    for (auto [name, value] : *object) visit(name, JsonAccess::NodeOf(value));
}

JsonNode JsonNode::operator[](std::string_view member) const {
  dom::element value;
  auto object = Get<dom::object>(*this);
  // A missing member and a value that is no object both give an empty node, so lookups can be
  // chained without checks between them.
  return object && !object->at_key(member).get(value) ? JsonAccess::NodeOf(value) : JsonNode();
}

// Copies what was read into no more memory than it needs: the parser allocates for the worst text of that length, about
// 10 bytes for each byte of the text.
static void KeepWhatWasRead(const dom::document& read, dom::document& kept) {
  // The first word holds the number of words on the tape. {"a":1} takes 7: root, {, "a", the kind
  // of the number, the number, } and root.
  constexpr uint64_t Payload = ~uint64_t(0) >> 8;  // without the highest byte of a word, which is the kind of value
  const uint64_t* words = read.tape.get();
  const size_t count = words[0] & Payload;
  std::optional<size_t> lastText;
  for (size_t i = 1; i < count; ++i) {
    const char kind = char(words[i] >> 56);
    if (kind == '"') lastText = words[i] & Payload;
    // Without this step the bits of a number could be mistaken for a text.
    if (kind == 'l' || kind == 'u' || kind == 'd') ++i;  // the number is the next word
  }
  // Texts lie in the buffer in the order of the tape, so the end of the last one is the end of
  // all. For {"a":1} that is 0 + 4 + 1 + 1 = 6 bytes.
  size_t bytes = 0;
  if (lastText) {  // its length comes first, and a zero last
    uint32_t length;
    std::memcpy(&length, &read.string_buf[*lastText], sizeof length);
    bytes = *lastText + sizeof length + length + 1;
  }

  kept.tape = std::make_unique_for_overwrite<uint64_t[]>(count);
  kept.string_buf = std::make_unique_for_overwrite<uint8_t[]>(bytes);
  std::copy_n(words, count, kept.tape.get());
  std::copy_n(read.string_buf.get(), bytes, kept.string_buf.get());
}

JsonDocument::JsonDocument(std::string_view text) : _parsed(std::make_unique<Parsed>()) {
  static thread_local dom::parser parser{MostBytes};  // reused, since its memory is large and needed only here
  static thread_local dom::document read;
  auto error = parser.capacity() < text.size() ? parser.allocate(text.size(), MostNested) : simdjson::SUCCESS;
  if (!error) error = parser.parse_into_document(read, text.data(), text.size()).error();
  if (!error) {
    KeepWhatWasRead(read, _parsed->Values);
    // The root must come from the copy: the parser's result refers to `read`, which the next text
    // on this thread overwrites.
    _parsed->Root = _parsed->Values.root();
    return;
  }
  size_t place = JsonText::FirstFault(text);
  // The scanner finds no fault if simdjson refused the text for another reason, for example 200
  // nested lists, which the scanner still accepts.
  if (place == text.npos) throw std::runtime_error(simdjson::error_message(error));
  throw std::runtime_error(place == text.size() ? "ends too early"
                                                : "is no JSON at " + JsonText::LineAndColumn(text, place));
}

JsonDocument JsonDocument::Load(const std::filesystem::path& file) {
  auto text = Files::Read(file);
  if (!text) throw std::runtime_error("isn't there");
  return JsonDocument(*text);
}

// Defined here because Parsed is complete only in this file, and unique_ptr needs that to delete
// it.
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument::~JsonDocument() = default;
JsonNode JsonDocument::Root() const { return JsonAccess::NodeOf(_parsed->Root); }

// Searches depth first, with `way` holding the steps to the current value; a step that led nowhere
// is taken back. For the 7 in {"a":[5,7]} it tries "a", then 0, then 1, and returns "a", 1. The
// root itself gives an empty way, not nullopt.
std::optional<std::vector<JsonText::Step>> JsonDocument::WayTo(const JsonNode& node) const {
  std::vector<JsonText::Step> way;
  auto search = [&](this auto& self, const JsonNode& from) -> bool {
    if (from == node) return true;
    bool found = false;
    size_t index = 0;
    auto enter = [&](JsonText::Step step, const JsonNode& value) {
      // Items and Members can't be stopped midway, so the values after the match are skipped here.
      if (found) return;
      way.push_back(std::move(step));
      if (!(found = self(value))) way.pop_back();
    };
    from.Items([&](const JsonNode& item) { enter(index++, item); });
    from.Members([&](std::string_view name, const JsonNode& value) { enter(std::string(name), value); });
    return found;
  };
  return search(Root()) ? std::optional(std::move(way)) : std::nullopt;
}
