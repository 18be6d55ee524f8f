// Saved numbers that players can't read or edit in the save file.
#pragma once
#include "game/core/crypto.hpp"
#include "game/core/properties_container.hpp"

// Used like any other property, but it keeps only the encrypted text of its value, even in memory. If the text can't be
// decrypted, the value is the default.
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
    RaiseChangedAbove(*this);  // so that the change is saved
  }
  void SetValue(T value) override {  // an exception from a handler reaches the caller
    const T old = Value();
    if (old == value) return;
    SetValueWithoutNotify(value);
    this->ValueChanged.Raise({this, old, value});
    IObservableProperty<>::ValueChanged.Raise(*this);
  }

  std::string_view ValueText(TextRoom&) const override { return _text; }
  void SetValueText(std::string_view text) override {
    if (text == _text) return;
    const bool isWatched = this->IsWatched();  // without listeners, nothing has to be decrypted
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
// Moves a value that older versions saved in plain text. Resets the old property, so that a second call does nothing.
template <class T> void CopyPlain(IObservableProperty<T>& legacy, EncryptedProperty<T>& encrypted) {
  if (!legacy.HasValue()) return;
  encrypted = legacy;
  legacy.RestoreToDefaultValue();
}
}  // namespace EncryptionMigrationUtils
