// Items that revive the hero near the place where he died.
#pragma once
#include "game/items/definitions/stackable_item.hpp"
// Implemented by definitions of items. The defeat window finds them in the catalogue.
class IReviveTokenData {
 public:
  virtual ~IReviveTokenData() = default;
  virtual int TokensSortingOrder() const = 0;  // the available token with the lowest order is offered
  virtual int AvailableCount() const = 0;
  virtual bool IsAvailable() const { return AvailableCount() > 0; }
  virtual void ConsumeCount() = 0;  // uses one up
};

class ReviveTokenData : public StackableItem, public IReviveTokenData {
 public:
  int TokensSortingOrder() const override { return _tokensSortingOrder; }
  int AvailableCount() const override;
  void ConsumeCount() override;

  StatLines GetSources() const override;
  void Describe(Fields& f) override;

 private:
  int _tokensSortingOrder = 0;
};
