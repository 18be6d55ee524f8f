// Fills any save tree, whatever sections it has.
#pragma once
#include "engine/core/name.hpp"
#include "game/core/items_container.hpp"

namespace FilledSave {

template <class T> bool Set(IObservableProperty<>& property, const T& value) {
  auto* typed = As<IObservableProperty<T>>(&property);
  if (typed) *typed = value;
  return typed;
}

// Sets the value to something that is hardly ever its default. The same path always gets the same.
inline void FillValue(IObservableProperty<>& property) {
  const int number = int(Name(property.Path()).Number() % 1000) + 1;
  if (auto* flag = As<IObservableProperty<bool>>(&property)) {
    *flag = !flag->DefaultValue();
    return;
  }
  if (Set(property, number) || Set(property, int64_t(number) << 32) || Set(property, float(number) / 8) ||
      Set(property, double(number) / 8) || Set(property, Decimal(number)) ||
      Set(property, fmt::format("\"{}\"", number)) || Set(property, Guid::FromText(property.Path())) ||
      Set(property, DateTime(2024, 3, 5).AddMinutes(number)) || Set(property, TimeSpan(0, number, 0)) ||
      Set(property, Vec2Int{number, -number}) || Set(property, Vec3{float(number), 0.5f, -1}))
    return;
  const int enumerator = property.ValueType() == "TargetFps" ? 60 : 1;
  property.SetValueText(fmt::format(R"({{"_value":{},"Initialized":true,"Width":1920,"Height":1080}})", enumerator));
}

// Fills all values below the section, and adds an item "1" to each collection whose operator[] creates
// missing items.
inline void Fill(PropertiesContainer& section) {
  if (auto* items = As<ItemsContainer<>>(&section); items && items->IsAutoExpand() && !items->Find("1"))
    items->Create("1");
  for (auto& child : section.ShallowQuery<TreeElement>())
    if (auto* inner = child.AsContainer())
      Fill(*inner);
    else if (auto* value = child.AsProperty())
      FillValue(*value);
}

}  // namespace FilledSave
