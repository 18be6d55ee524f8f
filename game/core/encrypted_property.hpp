// Stored numbers that nobody reads or edits in the save file.
#pragma once
#include "game/core/crypto.hpp"
#include "game/core/properties_container.hpp"

// A value like any other for those who use it, but only its enciphered text is kept, in memory too. What can't be
// deciphered reads as the default.
template <class T> class EncryptedProperty final : public IObservableProperty<T> {
  using Base = IObservableProperty<T>;

 public:
  EncryptedProperty(PropertiesContainer* parent, MemberKey key, T defaultValue = {}, TreeElementsTags tags = {})
      : Base(TreeElementKind::EncipheredValue, parent, key, tags), _default(defaultValue) {}

  T Value() const override {
    T value = _default;
    if (_text.empty()) return value;
    try {
      FromValueText(Crypto::Decrypt(_text), value);
    } catch (const std::exception&) {}  // damaged, or written with another key
    return value;
  }
  T DefaultValue() const override { return _default; }
  void SetValueWithoutNotify(T value) override {
    TextRoom room;
    _text = Crypto::Encrypt(ToValueText(value, room));
    RaiseChangedAbove(*this);  // the save must still learn of the change
  }
  void SetValue(T value) override {  // what a handler throws reaches the caller
    const T old = Value();
    if (old == value) return;
    SetValueWithoutNotify(value);
    this->ValueChanged.Raise({this, old, value});
    IObservableProperty<>::ValueChanged.Raise(*this);
  }

  std::string_view ValueText(TextRoom&) const override { return _text; }
  void SetValueText(std::string_view text) override {
    if (text == _text) return;
    const bool isWatched = this->IsWatched();  // else nobody needs to know what is in it
    const T old = isWatched ? Value() : _default;
    _text = text;
    if (const T value = isWatched ? Value() : old; old != value) this->RaiseChange({this, old, value});
    RaiseChangedAbove(*this);
  }

  using Base::operator=;
  EncryptedProperty& operator=(const EncryptedProperty& other) {
    SetValue(other.Value());
    return *this;
  }

 private:
  const T _default;
  std::string _text;
};

using EncryptedProperty_Bool = EncryptedProperty<bool>;
using EncryptedProperty_Int = EncryptedProperty<int>;
using EncryptedProperty_Decimal = EncryptedProperty<Decimal>;

namespace EncryptionMigrationUtils {
// Moves a value that older versions kept in plain text. It is reset then, so the next call finds nothing to move.
template <class T> void CopyPlain(IObservableProperty<T>& legacy, EncryptedProperty<T>& encrypted) {
  if (!legacy.HasValue()) return;
  encrypted = legacy;
  legacy.RestoreToDefaultValue();
}
}  // namespace EncryptionMigrationUtils
