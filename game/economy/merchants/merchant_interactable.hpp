// A shopkeeper who sells, buys and asks for things. Other components of his character add what else he offers.
#pragma once
#include "game/npcs/shopkeepers/shopkeeper.hpp"

// Joins up to three trades with one character. Each trade is a small interaction object inside the
// merchant, which supplies a label and, when used, opens the matching window through him. The
// objects go back to the merchant for the icon and the data, so they make no sense without him.
class MerchantData;
class MerchantDataOrders;
class MerchantDataSell;

class MerchantInteractable : public Shopkeeper {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  // Merchant is a plain reference, which stays valid because these objects are members of the
  // merchant that they refer to.
  struct TradeInteraction : Entity, IAdditionalInteraction {
    TradeInteraction(MerchantInteractable& merchant, ::Name label)
        : Entity(&merchant), Merchant(merchant), Label(label) {}
    Ref<IInteractable> Interactable() override { return &Merchant; }
    LocString Name() const override { return {"Master", Label}; }
    Task<Ptr<Sprite>> IconProvider() override { return Merchant.IconProvider(); }
    MerchantInteractable& Merchant;
    const ::Name Label;
  };
  struct PurchaseInteraction : TradeInteraction {
    explicit PurchaseInteraction(MerchantInteractable& merchant) : TradeInteraction(merchant, "Purchase") {}
    // Returns without waiting for the window; the detached task carries on by itself.
    void Interact(PlayerInteractor& interactor) override { Merchant.OpenShop(&interactor).Detach(); }
  };
  struct SellInteraction : TradeInteraction {
    explicit SellInteraction(MerchantInteractable& merchant) : TradeInteraction(merchant, "Sell") {}
    void Interact(PlayerInteractor& interactor) override { Merchant.OpenShopSelling(&interactor).Detach(); }
  };
  struct OrdersInteraction : TradeInteraction {
    // This label is the text of the locked state; Name uses another one once the level is reached.
    explicit OrdersInteraction(MerchantInteractable& merchant) : TradeInteraction(merchant, "n lv Orders") {}
    LocString Name() const override;
    void Interact(PlayerInteractor& interactor) override;
    bool Unlocked() const;
  };
  Task<> OpenShop(Ref<PlayerInteractor> interactor);
  Task<> OpenShopSelling(Ref<PlayerInteractor> interactor);
  Task<> OpenShopOrders(Ref<PlayerInteractor> interactor);

  // Null if he doesn't do that trade.
  Ptr<MerchantData> _data;
  Ptr<MerchantDataSell> _dataSell;
  Ptr<MerchantDataOrders> _dataOrders;
  // Built even for a trade without data; OnCreated decides which ones are listed.
  PurchaseInteraction _purchase{*this};
  SellInteraction _sell{*this};
  OrdersInteraction _orders{*this};
};
