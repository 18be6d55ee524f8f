// Rewards as the rows of a letter, and back.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "game/items/reward.hpp"
#include "game/save/schema/mail/mail.hpp"

namespace MailRewardConversion {
struct Row {
  std::string_view Kind;
  std::string Id;
  int Amount = 1;
};
std::vector<Row> ToRows(const Reward& reward);  // throws std::invalid_argument if a letter can't carry it

void Write(MailRewards& rows, const Reward& reward);  // all of its rows, or none if it throws
void AddReward(MailLetter& letter, const Reward& reward);
void AddRewards(MailLetter& letter, std::span<const Reward> rewards);

std::optional<Reward> TryRead(const MailReward& row);  // nullopt for an unknown or invalid row
std::string NameOf(const Ptr<ItemData>& item);
}  // namespace MailRewardConversion
