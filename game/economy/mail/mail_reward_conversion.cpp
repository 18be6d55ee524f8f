/*
 * Turns a reward into flat mail rows of kind, id and amount, and turns a single row back into a
 * reward. Writing is strict: whatever a row can't express throws before the letter is touched.
 * Reading is lenient: a row that can't be understood gives nullopt. The kind strings below are
 * stored in letters and are compared again in TryRead, so changing one makes the letters already
 * written with it unreadable.
 */
#include "game/economy/mail/mail_reward_conversion.hpp"

#include "engine/core/enum_names.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr std::string_view ItemKind = "item", CurrencyKind = "currency", ExpKind = "exp",
                           StatsPointsKind = "stats-points", MasteryPointsKind = "mastery-points";

[[noreturn]] void CannotCarry(const std::string& what) { throw std::invalid_argument("the mail cannot carry " + what); }

// These parts have no column in a row. Throwing here keeps them from being dropped silently from a
// letter.
void RefuseWhatHasNoRow(const Reward& reward) {
  const std::string item = MailRewardConversion::NameOf(reward.Item);
  if (reward.NonItem) CannotCarry(fmt::format("the non-item reward '{}'", reward.NonItem->AssetName()));
  if (reward.ItemDurability) CannotCarry(fmt::format("the durability of '{}'", item));
  if (reward.ForceModifiersRating) CannotCarry(fmt::format("the forced modifiers rating of '{}'", item));
}
}  // namespace

// Each part that is set becomes a row of its own: an item with 50 gold gives two rows, which
// TryRead later returns as two separate rewards. An item without a count counts as one.
std::vector<MailRewardConversion::Row> MailRewardConversion::ToRows(const Reward& reward) {
  RefuseWhatHasNoRow(reward);
  std::vector<Row> rows;
  if (reward.Item) rows.push_back({ItemKind, reward.Item->Guid().ToString(), reward.ItemsCount.value_or(1)});
  if (reward.Currency)
    rows.push_back({CurrencyKind, std::string(EnumName(reward.Currency->Currency)), reward.Currency->Amount});
  if (reward.Exp) rows.push_back({ExpKind, {}, *reward.Exp});
  if (reward.StatsPoints) rows.push_back({StatsPointsKind, {}, *reward.StatsPoints});
  if (reward.MasteryPoints) rows.push_back({MasteryPointsKind, {}, *reward.MasteryPoints});

  // TryRead refuses amounts below 1, so such a row could be written but never read back.
  for (const Row& row : rows)
    if (row.Amount < 1) CannotCarry(fmt::format("{} of {} '{}'", row.Amount, row.Kind, row.Id));
  if (rows.empty()) throw std::invalid_argument("the reward gives nothing the mail can carry");
  return rows;
}

void MailRewardConversion::Write(MailRewards& rows, const Reward& reward) {
  // ToRows finishes before the first Append, so a reward that throws leaves the letter's rows as
  // they were.
  for (Row& row : ToRows(reward)) {
    MailReward& written = rows.Append();
    written.Kind = std::string(row.Kind);
    written.Id = std::move(row.Id);
    written.Amount = row.Amount;
  }
}

void MailRewardConversion::AddReward(MailLetter& letter, const Reward& reward) { Write(letter.Rewards, reward); }

void MailRewardConversion::AddRewards(MailLetter& letter, std::span<const Reward> rewards) {
  for (const Reward& reward : rewards) AddReward(letter, reward);
}

std::optional<Reward> MailRewardConversion::TryRead(const MailReward& row) {
  const int amount = row.Amount;
  const std::string& kind = row.Kind.Value();
  if (amount < 1) return std::nullopt;

  Reward reward;
  if (kind == ItemKind) {
    const auto guid = Guid::Parse(row.Id.Value());
    // Both an id that doesn't parse and a GUID that no item has end as null, and so as nullopt
    // below.
    reward.Item = guid ? Facade::Items.Find(*guid) : nullptr;
    reward.ItemsCount = amount;
    if (!reward.Item) return std::nullopt;
  } else if (kind == CurrencyKind) {
    const auto currency = EnumNamed<CurrencyType>(row.Id.Value());
    if (!currency) return std::nullopt;
    reward.Currency = {*currency, amount};
  } else if (kind == ExpKind) {
    reward.Exp = amount;
  } else if (kind == StatsPointsKind) {
    reward.StatsPoints = amount;
  } else if (kind == MasteryPointsKind) {
    reward.MasteryPoints = amount;
  } else {
    return std::nullopt;
  }
  return reward;
}

std::string MailRewardConversion::NameOf(const Ptr<ItemData>& item) {
  return item ? std::string(item->AssetName()) : "no item";
}
