// Items that let the hero get up where he fell.
#pragma once
// For definitions of items. The defeat window finds them in the catalogue.
class IReviveTokenData {
 public:
  virtual ~IReviveTokenData() = default;
  virtual int TokensSortingOrder() const = 0;  // the lowest that is available is offered
  virtual int AvailableCount() const = 0;
  virtual bool IsAvailable() const { return AvailableCount() > 0; }
  virtual void ConsumeCount() = 0;  // one
};
