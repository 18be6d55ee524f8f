/*
 * Turns a short tree into full JSON text in one recursive pass. An Expansion treats each node as a
 * list of sources, in which later ones override earlier ones. WriteNode puts the presets in front
 * of that list, then writes members, place, components and children in turn; WriteChild leads back
 * to WriteNode. Values travel with the scope in which they were written, since "$text" can mean
 * something else in another scope. At program start a hook is set in TreeReader, which gathers the
 * theme and the presets for an expansion.
 */
#include "engine/ui/templates/short_form.hpp"

#include <fmt/format.h>

#include <deque>
#include <map>

#include "engine/assets/assets.hpp"
#include "engine/assets/tree_reader.hpp"
#include "engine/core/json_writer.hpp"
#include "engine/math/color.hpp"
#include "engine/ui/layout_size.hpp"

namespace {
using Text = std::string_view;

// The values of parameters such as "$text". Each use of a preset has its own scope.
struct Scope;
// A null `Where` means that no preset surrounds the node: texts that begin with "$" are then kept
// as they are.
struct Value {
  JsonNode Node;
  const Scope* Where = nullptr;  // the scope in which it was written
  // A JSON null counts as nothing here, though Member does find it. So an outer null hides what a
  // preset says.
  explicit operator bool() const { return Node && !Node.IsNull(); }
};
struct Scope {
  std::vector<std::pair<Text, Value>> Given;
};

// The children that a node adds to those of its preset: changes of the preset's own children, and others.
struct Additions {
  struct Other {
    Value Child;
    // The additions that apply where the child was written, so that a slot in it doesn't get its siblings.
    const Additions* Outer;
  };
  std::vector<Value> Changes;
  std::vector<Other> Others;
};

constexpr Text Plain[]{"name",     "id",    "layer", "active",    "template",  "$type",     "position",
                       "rotation", "scale", "pivot", "anchorMin", "anchorMax", "sizeDelta", "anchoredPosition"};
constexpr Text OwnMembers[]{"ui",    "at",    "size", "offset", "inset",    "repeat",     "grow",    "prefer",
                            "apart", "takes", "if",   "slot",   "children", "components", "$comment"};
struct Shortcut {
  Text Member, Component, Field;
};
// "grow": 1 ends up as "flexible": [1, 1] in the UiLayoutElement, which is added if the node names
// none.
constexpr Shortcut Shortcuts[]{{"grow", "UiLayoutElement", "flexible"},
                               {"prefer", "UiLayoutElement", "preferred"},
                               {"apart", "UiLayoutElement", "apart"}};

bool IsComponent(Text member) { return member[0] >= 'A' && member[0] <= 'Z'; }
bool IsOneOf(Text member, std::span<const Text> all) { return std::ranges::find(all, member) != all.end(); }

class Expansion {
 public:
  Expansion(const JsonNode& theme, std::span<const JsonNode> morePresets, DataReader& reader)
      : _theme(theme), _morePresets(morePresets), _reader(reader) {}
  std::string Write(const JsonNode& tree) {
    WriteNode({{tree, nullptr}}, nullptr);
    return std::string(_json.Text());
  }

 private:
  // All definitions of one node: its presets, the innermost first, then the node itself, then changes of it by outer
  // nodes. Later ones override earlier ones.
  using Sources = std::vector<Value>;

  struct Part {
    std::string Type;
    Sources Records = {};
    std::vector<std::pair<Text, std::vector<float>>> Pairs = {};  // fields set by members such as "grow": see Shortcuts
  };

  // Searches from the last source to the first, so the outermost definition wins, and returns it
  // with the scope of its source.
  static Value Member(const Sources& sources, Text name) {
    for (size_t i = sources.size(); i--;)
      if (JsonNode node = sources[i].Node[name]) return {node, sources[i].Where};
    return {};
  }
  // Replaces a parameter, such as "$text", by its value.
  Value Resolved(Value value) const {
    // A loop, because a default may itself name a parameter: with "takes": {"text": "Hi", "hint":
    // "$text"}, "$hint" leads to "$text" and then to "Hi". Parameters inside a list or object are
    // left for WriteValue.
    while (auto text = value.Node.Text()) {
      if (!text->starts_with('$') || !value.Where) break;
      auto given = std::ranges::find(value.Where->Given, text->substr(1), &std::pair<Text, Value>::first);
      if (given == value.Where->Given.end()) {
        _reader.Problem(fmt::format("uses \"{}\", which its preset doesn't take", *text));
        return {};
      }
      value = given->second;
    }
    return value;
  }
  bool IsWanted(const Value& condition) const {
    if (!condition.Node) return true;
    // Null, false and a parameter that isn't known drop the node or component. The number 0 keeps
    // it.
    const Value value = Resolved(condition);
    return value && value.Node.Text() != "" && value.Node.Bool() != false;
  }
  std::optional<std::string> NameOf(const Value& node) const {
    auto name = Resolved({node.Node["name"], node.Where}).Node.Text();
    return name ? std::optional<std::string>(*name) : std::nullopt;
  }

  JsonNode PresetCalled(Text name) const;
  void AddPresets(Sources& sources);
  void CheckMembers(const Sources& sources, const std::vector<Text>& taken) const;
  void WriteNode(Sources sources, const Additions* additions);
  void WriteMembers(const Sources& sources);
  static constexpr float Fills = 2;
  std::array<float, 2> SharesOf(Text at) const;
  void WritePlace(const Sources& sources);
  void WriteComponents(const Sources& sources);
  void WriteComponent(const Part& part);
  void WriteChildren(const Sources& sources, const Additions* additions, bool isSlot);
  void WriteChild(const Value& child, const Additions* additions);
  void WriteValue(const Value& value);
  void WriteThemed(Text text);
  float Number(const Value& value) const;
  std::vector<float> Numbers(const Value& value) const;

  JsonNode _theme;
  std::span<const JsonNode> _morePresets;
  DataReader& _reader;
  JsonWriter _json;
  // Deques, because Values and Others point at elements, which must not move when more are added.
  std::deque<Scope> _scopes;
  std::deque<Additions> _additions;
  bool _isRoot = true;  // only the root needs a "$type": children get the same kind of transform
};

JsonNode Expansion::PresetCalled(Text name) const {
  JsonNode found = _theme["presets"][name];
  for (const JsonNode& record : _morePresets) {
    const JsonNode preset = record["presets"][name];
    if (preset && found) _reader.Problem(fmt::format("has the \"ui\": \"{}\", which two files define", name));
    if (preset) found = preset;
  }
  return found;
}

void Expansion::AddPresets(Sources& sources) {
  std::vector<Text> taken;
  for (int depth = 0;; ++depth) {
    // The first round heeds all sources, so a change by an outer node can swap the preset. Later
    // rounds follow only the preset found last, which stands in front. A node with "ui": "yes",
    // where "yes" is built on "button", ends up as button, yes, node.
    const Value ui = depth == 0 ? Member(sources, "ui") : Value{sources.front().Node["ui"], sources.front().Where};
    const auto preset = Resolved(ui).Node.Text();
    if (!preset) break;
    JsonNode node = PresetCalled(*preset);
    // The limit ends circles of presets that name each other.
    if (!node || depth > 20) {
      _reader.Problem(fmt::format("has the unknown \"ui\": \"{}\"", *preset));
      break;
    }
    // Parameters are bound before the preset joins the sources, so its own members can't serve as
    // arguments, while those of presets further out can. A null counts as given and keeps the
    // default away. Defaults get the new scope, so they can refer to other parameters of this
    // preset.
    Scope& scope = _scopes.emplace_back();
    node["takes"].Members([&](Text name, const JsonNode& otherwise) {
      taken.push_back(name);
      Value given = Member(sources, name);
      scope.Given.emplace_back(name, given.Node ? Resolved(given) : Value{otherwise, &scope});
    });
    // Additions from `_morePresets` share the preset's scope and come right after it, so they
    // override it but not the node. The preset itself has to stay first, as the next round reads
    // its "ui" from the front.
    Sources own{{node, &scope}};
    for (const JsonNode& record : _morePresets)
      if (const JsonNode addition = record["additions"][*preset]) own.push_back({addition, &scope});
    sources.insert(sources.begin(), own.begin(), own.end());
  }
  CheckMembers(sources, taken);
}

// A parameter of one preset in the chain is accepted in all sources. Unknown members are only
// reported; the node is still written.
void Expansion::CheckMembers(const Sources& sources, const std::vector<Text>& taken) const {
  for (auto& source : sources)
    source.Node.Members([&](Text name, const JsonNode&) {
      if (name.empty() || IsComponent(name) || IsOneOf(name, Plain) || IsOneOf(name, OwnMembers) ||
          IsOneOf(name, taken))
        return;
      _reader.Problem(fmt::format("has no member \"{}\"", name));
    });
}

// Takes its sources by value: AddPresets puts presets in front of them, and WriteChild passes the
// same list again for each repetition.
void Expansion::WriteNode(Sources sources, const Additions* additions) {
  if (sources.back().Node.Kind() != JsonKind::Object) {
    _reader.Expected("an object");
    return;
  }
  AddPresets(sources);
  _json.BeginObject();
  WriteMembers(sources);
  WritePlace(sources);
  WriteComponents(sources);
  WriteChildren(sources, additions, Member(sources, "slot").Node.Bool().value_or(false));
  _json.EndObject();
}

void Expansion::WriteMembers(const Sources& sources) {
  if (std::exchange(_isRoot, false) && !Member(sources, "$type")) _json.Name("$type").Value("UiRect");
  for (Text name : Plain)
    if (Value value = Resolved(Member(sources, name))) {
      _json.Name(name);
      WriteValue(value);
    }
}

// A missing or null value gives 0 without a message; whatever else is neither a number nor a known
// measure is reported and gives 0 too.
float Expansion::Number(const Value& value) const {
  const Value resolved = Resolved(value);
  if (auto number = resolved.Node.Number()) return float(*number);
  auto text = resolved.Node.Text();
  if (text && text->starts_with('@'))
    if (auto number = _theme["measures"][text->substr(1)].Number()) return float(*number);
  if (resolved) _reader.Expected("a number, or a measure of the theme");
  return 0;
}

std::vector<float> Expansion::Numbers(const Value& value) const {
  std::vector<float> all;
  if (const Value resolved = Resolved(value); resolved.Node.Kind() == JsonKind::List)
    resolved.Node.Items([&](const JsonNode& item) { all.push_back(Number({item, resolved.Where})); });
  else if (resolved)
    all.push_back(Number(resolved));
  return all;
}

// What "top-left" and the like mean along each axis: a share of the parent's size, or `Fills`.
std::array<float, 2> Expansion::SharesOf(Text at) const {
  constexpr float Unset = -1;
  std::array<float, 2> shares{Unset, Unset};
  float otherwise = 0.5f;
  for (Text word; !at.empty(); at.remove_prefix(std::min(word.size() + 1, at.size()))) {
    word = at.substr(0, at.find('-'));
    if (word == "left" || word == "right")
      shares[0] = word == "right";
    else if (word == "top" || word == "bottom")
      shares[1] = word == "top";
    else if (word == "fill")
      otherwise = Fills;
    else if (word == "center")
      shares[0] = 0.5f;
    else if (word == "middle")
      shares[1] = 0.5f;
    else
      _reader.Problem(fmt::format("has the unknown \"at\": \"{}\"", word));
  }
  // Axes without a word are settled last, so the order of the words doesn't matter: "fill-top"
  // gives {Fills, 1}, "left" gives {0, 0.5}.
  std::ranges::replace(shares, Unset, otherwise);
  return shares;
}

void Expansion::WritePlace(const Sources& sources) {
  const Value at = Resolved(Member(sources, "at")), size = Member(sources, "size");
  auto lengths = Numbers(size), offset = Numbers(Member(sources, "offset")), inset = Numbers(Member(sources, "inset"));
  if (!at && lengths.empty() && offset.empty()) return;
  lengths.resize(2);
  offset.resize(2);
  // One number holds for all four edges; in a shorter list the rest become 0. Entry i is then the
  // low edge of an axis and i + 2 the high one.
  inset.resize(4, inset.size() == 1 ? inset[0] : 0);

  const auto shares = SharesOf(at.Node.Text().value_or("center"));
  Vec2 min, max, pivot, position, delta;
  for (Axis axis : {Axis::X, Axis::Y}) {
    const auto i = size_t(axis);
    const float share = shares[i], low = inset[i], high = inset[i + 2];
    if (share == Fills) {
      // The size is relative to the parent here. Insets of 10 on the left and 30 on the right give
      // a delta of -40 and a position of -10: 40 narrower and moved 10 to the left. "size" is
      // ignored along this axis.
      On(axis, max) = 1;
      On(axis, pivot) = 0.5f;
      On(axis, position) = offset[i] + (low - high) / 2;
      On(axis, delta) = -low - high;
    } else {
      // Anchor and pivot share one value, so the rectangle touches the edge it is named after and
      // an inset moves it inwards: "right" with an inset of 20 gives position -20. Centred axes
      // ignore the inset.
      On(axis, min) = On(axis, max) = On(axis, pivot) = share;
      On(axis, position) = offset[i] + (share == 0 ? low : share == 1 ? -high : 0);
      On(axis, delta) = lengths[i];
    }
  }
  auto write = [&](Text name, Vec2 value) {
    // WriteMembers has already written the ones that a source sets itself; writing them again
    // would repeat the name in the object.
    if (Member(sources, name)) return;
    _json.Name(name).BeginList().Value(value.X).Value(value.Y).EndList();
  };
  write("anchorMin", min);
  write("anchorMax", max);
  write("pivot", pivot);
  write("anchoredPosition", position);
  write("sizeDelta", delta);
}

// Gathers what all sources say about a component type in one Part, in either notation. Two entries
// of the same type in "components" therefore become one.
void Expansion::WriteComponents(const Sources& sources) {
  std::vector<Part> parts;  // in the order in which they are first named
  auto partOf = [&](Text type) -> Part& {
    auto known = std::ranges::find(parts, type, &Part::Type);
    return known == parts.end() ? parts.emplace_back(std::string(type)) : *known;
  };
  for (auto& source : sources)
    source.Node.Members([&](Text name, const JsonNode& record) {
      if (IsComponent(name)) partOf(name).Records.push_back(Resolved({record, source.Where}));
      if (name != "components") return;
      record.Items([&](const JsonNode& item) {
        partOf(item["$type"].Text().value_or("")).Records.push_back({item, source.Where});
      });
    });
  for (auto& shortcut : Shortcuts)
    if (Value value = Resolved(Member(sources, shortcut.Member)))
      partOf(shortcut.Component).Pairs.emplace_back(shortcut.Field, Numbers(value));

  _json.Name("components").BeginList();
  for (auto& part : parts) {
    // Only the last record decides: an outer null removes the component, and a definition still
    // further out brings it back with its earlier fields.
    const bool isTakenOut = !part.Records.empty() && !part.Records.back();  // "UiMask": null
    if (!isTakenOut && IsWanted(Member(part.Records, "if"))) WriteComponent(part);
  }
  _json.EndList();
}

void Expansion::WriteComponent(const Part& part) {
  _json.BeginObject().Name("$type").Value(part.Type);
  std::vector<std::pair<Text, Value>> fields;
  for (auto& record : part.Records)
    record.Node.Members([&](Text name, const JsonNode& node) {
      if (name == "$type" || name == "if") return;
      const Value value{node, record.Where};
      auto known = std::ranges::find(fields, name, &std::pair<Text, Value>::first);
      if (known == fields.end())
        fields.emplace_back(name, value);
      else
        known->second = value;
    });
  for (auto& [name, numbers] : part.Pairs)
    if (!numbers.empty()) _json.Name(name).BeginList().Value(numbers.front()).Value(numbers.back()).EndList();
  for (auto& [name, value] : fields)  // a parameter that is null leaves its field as it is
    if (Value resolved = Resolved(value); resolved || value.Node.IsNull()) {
      _json.Name(name);
      WriteValue(resolved);
    }
  _json.EndObject();
}

// Sees only children that are written out here. A slot inside the preset that a child uses doesn't
// count.
bool HasSlot(const JsonNode& children) {
  bool has = false;
  children.Items(
      [&](const JsonNode& child) { has |= child["slot"].Bool().value_or(false) || HasSlot(child["children"]); });
  return has;
}

// A child from a later source is a change if its name is known, at whatever depth, and an addition
// otherwise. If the preset has the child "label" and the node lists "label" and "badge", the first
// changes the preset's label and the second goes to the slot. `additions` are those handed down by
// the nodes around this one.
void Expansion::WriteChildren(const Sources& sources, const Additions* additions, bool isSlot) {
  // The first children come from the innermost preset that has any. Outer presets, and then the node itself, change
  // these by name or add others. They can also change children that were added before.
  using Names = std::vector<std::string>;
  std::vector<Value> own, changesOfOthers;
  Additions more;
  Names ownNames, otherNames;
  auto noteNames = [&](this auto& self, const Value& children, Names& names) -> void {
    children.Node.Items([&](const JsonNode& child) {
      if (auto name = NameOf({child, children.Where})) names.push_back(*name);
      self(Value{child["children"], children.Where}, names);
    });
  };
  bool slotBelow = false;
  auto add = [&](const Value& child) {
    auto name = NameOf(child);
    auto isIn = [&](const Names& names) { return name && std::ranges::find(names, *name) != names.end(); };
    const bool changesOther = !isIn(ownNames) && isIn(otherNames);
    if (changesOther) changesOfOthers.push_back(child);
    if (changesOther || isIn(ownNames))
      more.Changes.push_back(child);
    else
      more.Others.push_back({child, additions});
  };
  for (auto& source : sources) {
    const Value children{source.Node["children"], source.Where};
    if (!children) continue;
    const bool isFirst = own.empty();
    children.Node.Items([&](const JsonNode& child) {
      if (isFirst)
        own.push_back({child, source.Where});
      else
        add({child, source.Where});
    });
    // Noted after the loop, so that two new siblings of the same name in one source both remain,
    // instead of one changing the other.
    noteNames(children, isFirst ? ownNames : otherNames);
    if (isFirst) slotBelow = HasSlot(children.Node);
  }
  // Added children are written with the additions of the place they come from, which lack the
  // changes found here. An extended copy takes over; it sits in `_additions` so that pointers to
  // it hold while the children are written.
  if (!changesOfOthers.empty()) {
    Additions& within = _additions.emplace_back(additions ? *additions : Additions());
    within.Changes.insert(within.Changes.end(), changesOfOthers.begin(), changesOfOthers.end());
    for (auto& other : more.Others) other.Outer = &within;
  }
  // Comes after the step above, so that children handed in from outside keep their own `Outer`.
  if (isSlot && additions) more.Others.insert(more.Others.end(), additions->Others.begin(), additions->Others.end());
  if (own.empty() && more.Others.empty()) return;

  // A node without additions of its own hands on those from outside, which may be meant for a slot
  // or a name further down.
  const bool hasMore = !more.Changes.empty() || !more.Others.empty();
  _json.Name("children").BeginList();
  for (auto& child : own) WriteChild(child, hasMore ? &more : additions);
  // If there is a slot below, these are written there instead, when WriteChildren reaches it with
  // `isSlot`.
  if (!slotBelow)
    for (auto& other : more.Others) WriteChild(other.Child, other.Outer);
  _json.EndList();
}

void Expansion::WriteChild(const Value& child, const Additions* additions) {
  if (!IsWanted({child.Node["if"], child.Where})) return;
  auto name = NameOf(child);
  DataReader::Step step(_reader, name ? Text(*name) : child.Node["ui"].Text().value_or("child"));
  // Changes follow the child, so they override both it and its presets, which AddPresets puts in
  // front.
  Sources sources{child};
  if (additions && name)
    for (auto& change : additions->Changes)
      if (NameOf(change) == name) sources.push_back(change);
  const JsonNode repeat = child.Node["repeat"];
  const int times = repeat ? int(Number({repeat, child.Where})) : 1;
  for (int i = 0; i < times; ++i) WriteNode(sources, additions);
}

void Expansion::WriteThemed(Text text) {
  const Text name = text.substr(1);
  if (JsonNode measure = _theme["measures"][name]) {
    WriteValue({measure, nullptr});
    return;
  }
  const size_t slash = name.find('/');
  auto color = _theme["colors"][name.substr(0, slash)].Text();
  if (!color) {
    _json.Raw("null");
    _reader.Problem(fmt::format("has \"{}\", which the theme doesn't know", text));
    return;
  }
  auto parsed = Color::Parse(*color).value_or(Color::White);
  // The number is a percentage of the colour's own alpha: "/50" turns 0.8 into 0.4.
  if (slash != name.npos) parsed.A *= float(std::atoi(std::string(name.substr(slash + 1)).c_str())) / 100;
  _json.Value(parsed.ToString());
}

void Expansion::WriteValue(const Value& value) {
  const Value resolved = Resolved(value);
  const JsonNode& node = resolved.Node;
  switch (node.Kind()) {
    case JsonKind::None:
    case JsonKind::Null: _json.Raw("null"); return;
    case JsonKind::Bool: _json.Value(*node.Bool()); return;
    case JsonKind::Number:
      // Whole numbers are tried first, as a double can't hold all those above 2^53 exactly.
      if (auto whole = node.Int()) {
        _json.Value(*whole);
        return;
      }
      if (auto whole = node.Unsigned()) {
        _json.Value(*whole);
        return;
      }
      _json.Value(*node.Number());
      return;
    case JsonKind::Text: {
      const Text text = *node.Text();
      if (text.starts_with('@'))
        WriteThemed(text);
      else
        _json.Value(text);
      return;
    }
    case JsonKind::List:
      _json.BeginList();
      // The scope goes along, so parameters deep within lists and objects are replaced too.
      node.Items([&](const JsonNode& item) { WriteValue({item, resolved.Where}); });
      _json.EndList();
      return;
    case JsonKind::Object:
      _json.BeginObject();
      node.Members([&](Text name, const JsonNode& member) {
        _json.Name(name);
        WriteValue({member, resolved.Where});
      });
      _json.EndObject();
      return;
  }
}
}  // namespace

// Returns the JSON of an asset. Templates may be read before the theme and the presets are loaded, so their files are
// read here, each of them once.
static JsonNode RecordOf(const AssetEntry& entry) {
  // Never freed, so the documents last until the program ends. A map also leaves its elements in
  // place when it grows.
  static auto& documents = *new std::map<std::string, JsonDocument>;
  const std::string file = Assets::PathOf(entry.File);
  auto known = documents.find(file);
  if (known == documents.end()) known = documents.emplace(file, JsonDocument::Load(file)).first;
  JsonNode record = known->second.Root();
  size_t index = 0;
  if (record.Kind() == JsonKind::List)
    known->second.Root().Items([&](const JsonNode& item) {
      if (index++ == entry.IndexInFile) record = item;
    });
  return record;
}

// The flag exists only so that the hook is set during static initialization. The assets are looked
// up when a tree is expanded, not yet here.
static const bool isKnown = [] {
  TreeReader::ToFullForm = [](const JsonNode& tree, DataReader& reader) {
    JsonNode theme;
    std::vector<JsonNode> morePresets;
    for (auto& entry : Assets::All()) {
      if (entry->Type == "Theme" && !theme) theme = RecordOf(*entry);
      if (entry->Type == "UiPresets") morePresets.push_back(RecordOf(*entry));
    }
    return ShortForm::Expand(tree, theme, reader, morePresets);
  };
  return true;
}();

std::string ShortForm::Expand(const JsonNode& tree, const JsonNode& theme, DataReader& reader,
                              std::span<const JsonNode> morePresets) {
  return Expansion(theme, morePresets, reader).Write(tree);
}
