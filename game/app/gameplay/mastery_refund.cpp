/*
 * Turns the levels of retired mastery nodes into one gift mail of mastery points. The two legacy
 * refunds only choose the tree, the nodes and the letter, and both end in MasteryRefund::Run.
 * There the order matters: sum the levels, send the mail, then clear the levels.
 */
#include "game/app/gameplay/mastery_refund.hpp"

#include "game/economy/mail/mail_reward_conversion.hpp"
#include "game/economy/mail/mail_service.hpp"
#include "game/save/schema/hero/character_storage.hpp"

int MasteryRefund::Run(CharacterStorage& hero, std::string_view tree, std::span<const std::string> nodes,
                       const Letter& letter) {
  Mastery& mastery = hero.Progress.Player.Masteries[tree];
  std::vector<Ptr<MasterySkill>> retired;
  int points = 0;
  for (const std::string& guid : nodes) {
    MasterySkill* const node = guid.empty() ? nullptr : mastery.TryGetItem(guid);
    if (!node) continue;
    // Temporary points are dropped even if the levels add up to 0 and no mail follows.
    node->TemporaryMasteryPoints = 0;
    node->TemporaryRemoveMasteryPoints = 0;
    // Levels 3, 0 and 2 give a single mail of 5 points.
    points += node->Level;
    retired.push_back(node);
  }
  if (points <= 0) return 0;

  MailService::SendToCharacter(&hero, MailKinds::Gift, [&](MailLetter& sent) {
    sent.Title = std::string(letter.TitleKey);
    sent.Body = std::string(letter.BodyKey);
    sent.BodyArg = std::to_string(points);
    Reward reward;
    reward.MasteryPoints = points;
    MailRewardConversion::AddReward(sent, reward);
  });
  for (const Ptr<MasterySkill>& node : retired) node->Level = 0;
  return points;
}

int LegacySummonAbilityRefund::Run(Ref<CharacterStorage> hero, const std::string& skillGuid) {
  return hero ? MasteryRefund::Run(*hero, "Spirit", std::span(&skillGuid, 1), {TitleKey, BodyKey}) : 0;
}

int LegacyPerfectBlockRefund::Run(Ref<CharacterStorage> hero, std::string_view skillGuid,
                                  std::span<const std::string> nodeGuids) {
  if (!hero) return 0;
  // The slots are cleared whether or not the nodes give points, so the skill also leaves the slots
  // of a hero without levels to refund.
  for (auto& slot : hero->Progress.Player.Masteries.ActiveSkillSlots.Items())
    if (!skillGuid.empty() && slot.Value() == skillGuid) slot = std::string();
  return MasteryRefund::Run(*hero, "Defense", nodeGuids, {TitleKey, BodyKey});
}
