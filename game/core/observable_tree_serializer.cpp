#include "game/core/observable_tree_serializer.hpp"

#include <simdjson.h>

#include "engine/core/log.hpp"
#include "engine/platform/codec.hpp"
#include "game/core/from_older_saves.hpp"
#include "game/core/items_container.hpp"
#include "game/core/load_only_node.hpp"

namespace {
namespace dom = simdjson::dom;

class Writer {
 public:
  Writer(JsonWriter& json, TreeElementsTags skip) : _json(json), _skip(skip) {}

  // Writes plain values first, then encrypted values and sections.
  void Write(const PropertiesContainer& section) {
    __builtin_prefetch(section.AllItems().At(0));
    _json.BeginObject();
    WriteChildren(section, true);
    WriteChildren(section, false);
    _json.EndObject();
  }

 private:
  void WriteChildren(const PropertiesContainer& section, bool values) {
    for (auto& member : section.AllMembers())
      if ((member.Kind == TreeElementKind::Value) == values)
        if (auto& child = section.MemberAt(member); IsWritten(child)) WriteChild(_json.PlainName(member.Key), child);

    const TreeItems& items = section.AllItems();
    for (uint32_t place = 0; items.MayHold(values) && place < items.Places(); ++place) {
      auto* item = items.At(place);
      Prefetch(item, items.At(place + 1));
      if (item && (item->Kind == TreeElementKind::Value) == values && IsWritten(*item))
        WriteChild(_json.Name(item->Key()), *item);
    }
  }
  // Prefetches the next item with all its members. The size of an item isn't known here, but it is usually the
  // distance from one item to the next.
  static void Prefetch(const TreeElement* item, const TreeElement* next) {
    const intptr_t from = reinterpret_cast<intptr_t>(next), length = from - reinterpret_cast<intptr_t>(item);
    for (intptr_t line = 0; next && line < std::clamp<intptr_t>(length, 64, 4096); line += 64)
      __builtin_prefetch(reinterpret_cast<const char*>(from + line));
  }
  bool IsWritten(const TreeElement& child) const {
    return !(child.Tags & _skip) && child.Kind != TreeElementKind::OldSection;
  }
  void WriteChild(JsonWriter& json, TreeElement& child) {
    if (auto* section = child.AsContainer()) {
      Write(*section);
      return;
    }
    const std::string_view text = child.AsProperty()->ValueText(_room);
    if (child.Kind == TreeElementKind::Value)
      json.Value(text);
    else
      json.BeginObject().PlainName("v").Value(text).EndObject();
  }

  JsonWriter& _json;
  TreeElementsTags _skip;
  TextRoom _room;
};

class Reader {
 public:
  explicit Reader(TreeElementsTags skip) : _skip(skip) {}

  void Clear(PropertiesContainer& container) {
    for (auto& child : container.ShallowQuery<PropertiesContainer>()) {
      if (child.Tags & _skip) continue;
      if (auto* items = As<ItemsContainer<>>(&child); items && items->IsAutoExpand())
        while (!Guarded(&items->Home(), [&] { items->ClearItems(); })) continue;  // a listener threw: go on
      Clear(child);
    }
  }

  // Creates missing items first (see Match). Then reads plain values, then encrypted values and sections, each in the
  // order of the tree's children, as they were written. Finally calls Upgrade, which moves values of older saves.
  void Read(PropertiesContainer& container, dom::object members) {
    const size_t first = _found.size();
    Match(container, members);
    if (auto found = std::span(_found).subspan(first); !std::ranges::is_sorted(found, {}, &Found::Order))
      std::ranges::sort(found, {}, &Found::Order);
    for (size_t i = first; i < _found.size(); ++i) {
      auto [order, child, value] = _found[i];
      if (auto* section = child->AsContainer())
        ReadSection(*section, value);
      else if (auto* property = child->AsProperty())
        Assign(*property, value);
      else
        static_cast<LoadOnlyNode*>(child)->Json = simdjson::minify(value);
    }
    _found.resize(first);
    if (auto* section = As<IFromOlderSaves>(&container)) Guarded(&container.Home(), [&] { section->Upgrade(); });
  }

 private:
  struct Found {
    uint64_t Order;
    TreeElement* Child;
    dom::element Value;
  };
  void Find(TreeElement& child, uint32_t place, dom::element value) {
    const uint64_t isLater = child.Kind != TreeElementKind::Value;
    const uint32_t serial = uint32_t(_found.size());  // if two JSON members have the same name, the last one wins
    _found.push_back({isLater << 63 | uint64_t(place) << 32 | serial, &child, value});
  }

  // Finds the child for each JSON member. If an item is missing in a section of items, creates it. If the new item is a
  // section itself, also reads it at once.
  void Match(PropertiesContainer& section, dom::object members) {
    auto* items = As<ItemsContainer<>>(&section);
    const auto& keys = section.AllMembers();
    uint32_t place = 0;  // where the next child is expected: texts mostly have the order of the members
    for (auto [name, value] : members) {
      TreeElement* child = nullptr;
      if (place < keys.size() && keys[place].Key == name)
        child = section.At(place);
      else if ((child = section.Find(name)))
        place = section.PlaceOf(*child);
      if (child) {
        Find(*child, place++, value);
      } else if (items && !name.empty()) {
        const size_t before = _found.size();
        const bool made = Guarded(&items->Home(), [&] {
          TreeElement& item = items->CreateWithoutNotify(name);
          if (auto* inner = item.AsContainer())
            ReadSection(*inner, value);
          else
            Find(item, section.PlaceOf(item), value);
        });
        if (!made) _found.resize(before);
      }
    }
  }

  void ReadSection(PropertiesContainer& section, dom::element value) {
    dom::object members;
    if (!(section.Tags & _skip) && !value.get(members)) Read(section, members);
  }

  void Assign(IObservableProperty<>& property, dom::element value) {
    if (property.Tags & _skip) return;
    dom::object enciphered;
    if (property.Kind == TreeElementKind::EncipheredValue && !value.get(enciphered) && enciphered["v"].get(value))
      return;
    std::string text;
    if (!value.is_string() && !value.is_null()) text = simdjson::minify(value);
    std::string_view view = text;
    (void)value.get(view);  // a JSON string: its content, without the quotes
    const bool taken = Guarded(&property.Home(), [&] {
      if (value.is_object() || value.is_array()) throw std::invalid_argument("a section where a value should be");
      property.SetValueText(view);
    });
    if (taken) return;
    Log::Info("for path: {}", property.Path());
    Log::Info("for type: {}", property.ValueType());
    Log::Info("for value: {}", view);
  }

  TreeElementsTags _skip;
  std::vector<Found> _found;  // a stack: the section being read is at its end, after its parents
};

thread_local int overrides = 0;

constexpr size_t LargestText = 64 << 20;  // more than any save; a parser takes many times the memory of its text
}  // namespace

std::string ObservableTreeSerializer::ToJson(const PropertiesContainer& tree, TreeElementsTags skip) const {
  JsonWriter json(_lastSize + 1024);
  json.BeginObject().Name(tree.Key());
  Writer(json, skip).Write(tree);
  json.EndObject();
  std::string text = std::move(json).Take();
  _lastSize = text.size();
  if (simdjson::validate_utf8(text)) return text;
  return Codec::ToUtf8(Codec::ToUtf16(text));  // one broken character would make the whole save unreadable
}

bool ObservableTreeSerializer::IsOverriding() { return overrides > 0; }

bool ObservableTreeSerializer::FromJsonOverride(std::string_view json, PropertiesContainer& tree,
                                                TreeElementsTags skip) {
  dom::parser parser(LargestText);
  dom::object root, members;
  if (parser.parse(json.data(), json.size()).get(root) || root.at_key(tree.Key()).get(members)) return false;
  ++overrides;
  const Finally done{[] { --overrides; }};
  Reader reader(skip);
  reader.Clear(tree);
  reader.Read(tree, members);
  TreeOverridden.RaiseLogged(tree);
  return true;
}
