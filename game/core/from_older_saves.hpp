// How a section of the save takes over what earlier versions of the game have kept of it.
#pragma once

// A section whose form has changed implements this beside its members. What older saves have under another key, or in
// another form, stays a member to be read, and Upgrade moves it to where it is today:
//
//   struct MerchantState : PropertiesContainer, IFromOlderSaves {
//     ObservableProperty<int> LegacySeed{this, "Seed"};  // in plain text
//     EncryptedProperty_Int Seed{this, "SeedV2"};
//     void Upgrade() override { EncryptionMigrationUtils::CopyPlain(LegacySeed, Seed); }
//   };
//
// It comes whenever the section was read from a text, from a file, the cloud or another device alike, and after those
// of the sections below. So the game never sees an old form, and a save of today passes through without any change.
class IFromOlderSaves {
 public:
  virtual void Upgrade() = 0;

 protected:
  ~IFromOlderSaves() = default;
};
