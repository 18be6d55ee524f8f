// Assets that differ by language: fonts, voices. A table of texts has their addresses.
//
//   LocAsset<Font> _font{{"Fonts", "font"}};
//   _fontFollower = _font.Subscribe(_label.Get(), &UiText::SetFont);
#pragma once
#include "engine/assets/assets.hpp"
#include "engine/localisation/loc_string.hpp"

template <class T> struct LocAsset {
  LocString Address;

  bool IsSet() const { return Address.IsSet(); }
  // Returns an invalid handle if neither this language nor the first one has an address for it.
  AssetHandle<T> Load(const Locale& locale = Localisation::Selected()) const {
    const auto address = IsSet() ? Localisation::Text(Address.Table, Address.Entry, locale) : std::nullopt;
    return address ? Assets::Load<T>(*address) : AssetHandle<T>();
  }

  // Calls the handler as soon as the asset is loaded, and again whenever a new language has a different asset.
  template <class O, class F> [[nodiscard]] Subscription Subscribe(O* owner, F handler) const {
    if (!IsSet()) return nullptr;
    auto follower = std::make_unique<Follower>(*this, Callback<void(Ptr<T>)>(owner, std::move(handler)));
    follower->Deliver();
    return follower;
  }

 private:
  class Follower final : public Entity {
   public:
    Follower(LocAsset asset, Callback<void(Ptr<T>)> handler)
        : Entity(handler.Owner()), _asset(std::move(asset)), _handler(std::move(handler)) {
      Localisation::Changed.Add(this, &Follower::Deliver);
    }
    void Deliver() {
      auto wanted = _asset.Load();
      if (!wanted.IsValid() || wanted == _handle) return;
      _handle = std::move(wanted);
      Give(*this, _handle).Detach();
    }

   private:
    static Task<> Give(Follower& self, AssetHandle<T> handle) {
      Ptr<T> asset = co_await handle.Wait();
      if (asset && handle == self._handle) self._handler(asset);  // not if another one is wanted by now
    }
    const LocAsset _asset;
    const Callback<void(Ptr<T>)> _handler;
    AssetHandle<T> _handle;
  };
};

template <class T> void ReadValue(LocAsset<T>& to, const JsonNode& from, DataReader& reader) {
  ReadPlace(to.Address, from, reader);
}
template <class T> void WriteValue(const LocAsset<T>& from, DataWriter& writer) { WriteValue(from.Address, writer); }
