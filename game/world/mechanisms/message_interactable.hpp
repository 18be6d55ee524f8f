// Things that tell the player something when the hero uses them.
#pragma once
#include "game/world/mechanism.hpp"

class AudioEffect;

class MessageInteractable : public Mechanism {
 public:
  enum class Type : uint8_t { Info, Warning, Error };

  MessageInteractable() : Mechanism({.FromEnd = 2}) {}
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player>) override;

  LocString _message;
  Type _type = Type::Info;
  Ptr<AudioEffect> _sfx;
};

// Marks where the world ends for now. It asks the player for a review in the store, once for each hero.
class InDevMessageInteractable : public Mechanism {
 public:
  void Describe(Fields& f) override { f("showPopupAboutGameEndingHereForNow", _showPopupAboutGameEndingHereForNow); }

 private:
  Task<> Use(Ref<Player>) override;
  Task<> ShowEnding();
  Task<> AskForReview();

  bool _showPopupAboutGameEndingHereForNow = false;
};
