// Letters to the player or to one hero, with rewards to be claimed.
#pragma once
#include <algorithm>
#include <vector>

#include "game/core/items_container.hpp"

// A row of a letter. Its key is its position.
struct MailRow : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  int Index() const;  // the largest int if the key is no number
};

template <class T> struct MailRows : AutoExpandItemsContainer<T> {
  using AutoExpandItemsContainer<T>::AutoExpandItemsContainer;
  T& Append() { return (*this)[this->Count()]; }
  std::vector<Ptr<T>> Ordered() const {
    std::vector<Ptr<T>> rows;
    for (T& row : this->Items()) rows.insert(std::ranges::upper_bound(rows, row.Index(), {}, &T::Index), &row);
    return rows;
  }
};

struct MailLine : MailRow {
  using MailRow::MailRow;
  ObservableProperty<std::string> Text{this, "Text"};  // a localisation key; the text gets Count as its argument
  ObservableProperty<int> Count{this, "Count"};
};
using MailLines = MailRows<MailLine>;

struct MailReward : MailRow {
  using MailRow::MailRow;
  ObservableProperty<std::string> Kind{this, "Kind"};  // "item", "currency", "exp", "stats-points" or "mastery-points"
  ObservableProperty<std::string> Id{this, "Id"};      // the Guid of an item's definition or the name of a currency
  ObservableProperty<int> Amount{this, "Amount"};
};
using MailRewards = MailRows<MailReward>;

struct MailLetter : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Number{this, "Number"};                                // higher in newer letters
  ObservableProperty<std::string> Kind{this, "Kind"};                            // one of MailKinds, such as "gift"
  ObservableProperty<std::string> Title{this, "Title"};                          // a localisation key, or empty
  ObservableProperty<std::string> Body{this, "Body"}, BodyArg{this, "BodyArg"};  // a localisation key and its argument
  ObservableProperty<std::string> Text{this, "Text"};                            // shown if there is no body
  ObservableProperty<std::string> Subject{this, "Subject"};                      // never shown
  ObservableProperty<DateTime> CreatedAt{this, "CreatedAt"};                     // Utc
  ObservableProperty<bool> Read{this, "Read"}, Claimed{this, "Claimed"};
  MailLines Lines{this, "Lines"};
  MailRewards Rewards{this, "Rewards"};

  std::string_view Id() const { return Key(); }
  bool HasRewards() const { return Rewards.Count() > 0; }
  bool IsClaimable() const { return HasRewards() && !Claimed; }
  bool IsDone() const { return Read && !IsClaimable(); }  // the player can delete the letter
  bool NeedsAttention() const { return !Read; }
};
using MailLetters = AutoExpandItemsContainer<MailLetter>;  // keyed by the 32 digits of a random Guid

struct Mail : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  MailLetters Letters{this, "Letters"};
  ObservableProperty<int> LastNumber{this, "LastNumber"};  // the highest Number so far, even if its letter is deleted

  MailLetter& Create(std::string kind, DateTime createdAtUtc);  // the caller fills in the rest
};
