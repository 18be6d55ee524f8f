#include "game/economy/mail/mail_service.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

int MailService::AttentionCount() {
  int count = 0;
  for (Mail* mail :
       {&Facade::Storage->SharedStorage->PlayerCache.Mail, &Facade::Storage->CurrentCharacterStorage().Mail})
    for (const MailLetter& letter : mail->Letters.Items()) count += letter.NeedsAttention();
  return count;
}
