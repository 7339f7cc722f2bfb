/*
 * Edits the list of spreadsheet profiles and opens a profile's sheet by appending its ID to the
 * given address. A profile without a sheet ID opens nothing.
 */
#include "foundation/datalab/sheets_profile.h"

#include <stdexcept>

#include "platform/device/device.h"
#include "platform/text/format.h"

REGISTER_TYPE(DataLabsSheetsProfile)

void DataLabsSheetsProfile::Profile::OpenSheet(const std::string& documentAddress) const {
  if (!SheetID.empty()) Device::OpenUrl(documentAddress + SheetID);
}

// The counter is separate from the list size, so removing Profile0 still makes the next one
// Profile1.
void DataLabsSheetsProfile::AddNewProfile() { Profiles.push_back({Format("Profile{0}", m_nextProfileIndex++)}); }

void DataLabsSheetsProfile::RemoveProfile(int index) {
  if (index < 0 || index >= Count()) throw std::out_of_range(Format("There is no profile {0}", index));
  Profiles.erase(Profiles.begin() + index);
}
