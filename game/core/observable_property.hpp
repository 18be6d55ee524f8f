// A saved value that raises an event when it changes.
#pragma once
#include "engine/core/event.hpp"
#include "game/core/tree_element.hpp"
#include "game/core/value_text.hpp"

// The base of all saved values, whatever their type: for code that saves, watches or resets any of them.
template <> class IObservableProperty<void> : public TreeElement {
 public:
  mutable Event<IObservableProperty&> ValueChanged;  // raised after the typed event, which has the values

  virtual bool HasValue() const = 0;  // whether it differs from its default
  virtual void RestoreToDefaultValue() = 0;

  // The value as text, as it is saved. SetValueText throws if it can't parse the text, and then changes nothing.
  // Encrypted values and TimeSpans accept any text.
  virtual std::string_view ValueType() const = 0;
  virtual std::string_view ValueText(TextRoom& room) const = 0;  // may point into `room`
  virtual void SetValueText(std::string_view text) = 0;

 protected:
  using TreeElement::TreeElement;
  ~IObservableProperty() = default;
};
inline IObservableProperty<>* TreeElement::AsProperty() {
  return Kind <= TreeElementKind::EncipheredValue ? static_cast<IObservableProperty<>*>(this) : nullptr;
}

template <class T> struct ObservablePropertyChangedEventArgs {
  Ref<IObservableProperty<T>> Property;
  T OldValue, NewValue;
};

// A value of one type, plain or encrypted. It is read and assigned like a T. A const reference only allows reading the
// value and subscribing to its changes.
template <class T> class IObservableProperty : public IObservableProperty<> {
 public:
  using ChangedEventArgs = ObservablePropertyChangedEventArgs<T>;
  using Reading = std::conditional_t<std::is_trivially_copyable_v<T> && sizeof(T) <= 16, T, const T&>;

  mutable Event<const ChangedEventArgs&> ValueChanged;

  virtual Reading Value() const = 0;
  virtual Reading DefaultValue() const = 0;
  virtual void SetValue(T value) = 0;  // an equal value changes nothing and raises no event
  virtual void SetValueWithoutNotify(T value) = 0;

  operator Reading() const { return Value(); }
  friend bool operator==(const IObservableProperty& a, const IObservableProperty& b) { return a.Value() == b.Value(); }
  template <class V>
    requires(!std::derived_from<V, TreeElement>)
  friend bool operator==(const IObservableProperty& property, const V& value) {
    return property.Value() == value;
  }
  IObservableProperty& operator=(T value) {
    SetValue(std::move(value));
    return *this;
  }
  IObservableProperty& operator=(const IObservableProperty& other) { return *this = T(other.Value()); }
  IObservableProperty& operator+=(const T& by) { return *this = T(Value() + by); }
  IObservableProperty& operator-=(const T& by) { return *this = T(Value() - by); }

  bool HasValue() const override { return !Same(Value(), DefaultValue()); }
  void RestoreToDefaultValue() override { SetValue(DefaultValue()); }

  // Event arguments with the present value, for calling a handler once when it is subscribed.
  ChangedEventArgs ToArgs() const { return {const_cast<IObservableProperty*>(this), Value(), Value()}; }

  std::string_view ValueType() const override { return Detail::NameOf<T>(); }
  std::string_view ValueText(TextRoom& room) const override { return ToValueText(Value(), room); }
  void SetValueText(std::string_view text) override {
    T value{};
    FromValueText(text, value);
    SetValue(std::move(value));
  }

 protected:
  using IObservableProperty<>::IObservableProperty;
  ~IObservableProperty() = default;
  void RaiseChange(const ChangedEventArgs& change) const {  // a handler that throws doesn't stop the others
    ValueChanged.RaiseGuarded(change);
    IObservableProperty<>::ValueChanged.RaiseGuarded(*const_cast<IObservableProperty*>(this));
  }
  bool IsWatched() const { return !ValueChanged.IsEmpty() || !IObservableProperty<>::ValueChanged.IsEmpty(); }
  static bool Same(const T& a, const T& b) {
    if constexpr (std::is_floating_point_v<T>)
      if (std::isnan(a) && std::isnan(b)) return true;
    return a == b;
  }
};

// Raises Changed on all sections above the element. Defined with PropertiesContainer.
void RaiseChangedAbove(const TreeElement& element);

// A value with a default. As a member of a section it has a key and is saved with it; as a member of an entity it only
// raises events when it changes:
//   ObservableProperty<int> Capacity{this, "Capacity", 50};
//   ObservableProperty<bool> IsSelected{this};
template <class T> class ObservableProperty final : public IObservableProperty<T> {
  using Base = IObservableProperty<T>;

 public:
  ObservableProperty(PropertiesContainer* parent, MemberKey key, T defaultValue = {}, TreeElementsTags tags = {})
      : Base(TreeElementKind::Value, parent, key, tags), _default(defaultValue), _value(std::move(defaultValue)) {}
  explicit ObservableProperty(TreeItem* item, T defaultValue = {})
      : Base(TreeElementKind::Value, item), _default(defaultValue), _value(std::move(defaultValue)) {}
  template <std::derived_from<Entity> E>
    requires(!std::derived_from<E, TreeElement>)
  explicit ObservableProperty(E* home, T defaultValue = {})
      : Base(TreeElementKind::Value, static_cast<Entity*>(home)),
        _default(defaultValue),
        _value(std::move(defaultValue)) {}

  typename Base::Reading Value() const override { return _value; }
  typename Base::Reading DefaultValue() const override { return _default; }
  void SetValueWithoutNotify(T value) override { _value = std::move(value); }
  template <class F> void EditWithoutNotify(F edit) { edit(_value); }  // for small changes of a large value
  void SetValue(T value) override {
    if (Base::Same(_value, value)) return;
    if (this->IsWatched())
      this->RaiseChange({this, std::exchange(_value, std::move(value)), _value});
    else
      _value = std::move(value);
    RaiseChangedAbove(*this);
  }

  std::string_view ValueText(TextRoom& room) const override { return ToValueText(_value, room); }

  using Base::operator=;
  ObservableProperty& operator=(const ObservableProperty& other) {
    SetValue(other._value);
    return *this;
  }
  const T* operator->() const { return &_value; }

 private:
  const T _default;
  T _value;
};
