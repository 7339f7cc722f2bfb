#pragma once

#include <string>
#include <vector>

#include "config/enums/item_types.h"

/// A program that links only the lower layers does not know the table types of the higher ones, and skips them.
enum class UnknownTableTypes { Skip, Reject };

/// Loads every table afresh, runs its `Init` and its rules, and looks up the texts of every item that it lists. Returns
/// one line for each problem, and leaves the boot tables in the registry. It is a step of the asset checks.
std::vector<std::string> CheckTables(UnknownTableTypes unknown);

/// Tells a running check that the table being read lists this item.
void NoteItemForTableCheck(ItemType type, int id, int branchType);
