#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/data/fields.h"

/// The spreadsheets from which an import tool makes assets.
class DataLabsSheetsProfile {
 public:
  /// One spreadsheet, and where its assets go.
  struct Profile {
    /// Shows the spreadsheet in the browser, given the service's address for documents.
    void OpenSheet(const std::string& documentAddress) const;

    std::string ProfileName;
    std::string SheetID;
    std::string AssetType = "None";
    std::string AssetDirectory = "Assets/Data";
    std::vector<std::string> WorksheetNames{"Sheet0"};
    FIELDS(Profile, ProfileName, SheetID, AssetType, AssetDirectory, WorksheetNames)
  };

  int Count() const { return static_cast<int>(Profiles.size()); }
  const Profile& operator[](int index) const { return Profiles.at(index); }
  auto begin() const { return Profiles.begin(); }
  auto end() const { return Profiles.end(); }

  /// Names are numbered, and a number is never used again.
  void AddNewProfile();
  void RemoveProfile(int index);

  std::vector<Profile> Profiles;

 private:
  int m_nextProfileIndex = 0;
  FIELDS(DataLabsSheetsProfile, Named("m_profiles", Profiles), m_nextProfileIndex)
};

/// What an import tool needs to reach the spreadsheet service.
class ISheetsImportSettings {
 public:
  virtual ~ISheetsImportSettings() = default;
  virtual std::string CredentialsPath() const = 0;
  virtual std::string ServiceAccount() const = 0;
  virtual std::shared_ptr<DataLabsSheetsProfile> SheetsProfile() const = 0;
};
