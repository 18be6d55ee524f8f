/*
 * Maps a reward's fields to their names in the data, and reads and writes an amount of money as a
 * list of two values.
 */
#include "game/items/reward.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/data/types.hpp"
#include "game/items/definitions/item_data.hpp"

REGISTER_TYPE(NonItemReward);

void Reward::Describe(Fields& f) {
  f("item", Item);
  f("itemDurability", ItemDurability);
  f("itemsCount", ItemsCount);
  f("forceModifiersRating", ForceModifiersRating);
  f("currency", Currency);
  f("exp", Exp);
  f("statsPoints", StatsPoints);
  f("masteryPoints", MasteryPoints);
  f("nonItem", NonItem);
}

void ReadValue(CurrencyAmount& to, const JsonNode& from, DataReader& reader) {
  if (from.Count() != 2) {
    reader.Expected("[amount, currency]");
    return;
  }
  // Tells the two values apart by position: for [50, "Gold"], it is 0 at 50, which goes to Amount,
  // and 1 at "Gold", which goes to Currency.
  size_t next = 0;
  reader.ReadItems(from, [&](size_t, const JsonNode& value) {
    if (next++)
      reader.Read(to.Currency, value);
    else
      reader.Read(to.Amount, value);
  });
}

void WriteValue(const CurrencyAmount& from, DataWriter& writer) {
  writer.Json.BeginList();
  writer.Write(from.Amount);
  writer.Write(from.Currency);
  writer.Json.EndList();
}
