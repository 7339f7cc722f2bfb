#pragma once

#include "domain/cloud/cloud_save.h"
#include "ui/framework/popups/popup_yes_no_data.h"

/// How far the copy has come, and how far this save, for below a question.
std::string CompareWith(const SaveProgress& copy);

/// Asks whether the cloud's copy takes this save's place, or this save that of the copy. The actions are the caller's.
PopupYesNoData TwoSaves(const SaveProgress& copy);
