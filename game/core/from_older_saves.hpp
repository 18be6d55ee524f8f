// Lets a section of the save take over values that earlier versions of the game saved in another form.
#pragma once

// Implemented by a section whose saved form has changed. The old value remains a member, so that it can still be read
// from older saves, and Upgrade moves it to the new member:
//
//   struct MerchantState : PropertiesContainer, IFromOlderSaves {
//     using PropertiesContainer::PropertiesContainer;
//     ObservableProperty<int> LegacySeed{this, "Seed"};  // in plain text
//     EncryptedProperty_Int Seed{this, "SeedV2"};
//     void Upgrade() override { EncryptionMigrationUtils::CopyPlain(LegacySeed, Seed); }
//   };
//
// Upgrade is called each time the section has been read from a save text (from a file, the cloud or another device),
// after the Upgrade of the sections inside it. So all other code only has to know the present form. In a save that
// already has this form, Upgrade must change nothing.
class IFromOlderSaves {
 public:
  virtual void Upgrade() = 0;

 protected:
  ~IFromOlderSaves() = default;
};
