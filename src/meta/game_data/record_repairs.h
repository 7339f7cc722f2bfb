#pragma once

/// Brings the records of an old, a damaged or a later version's save in line with this game's tables and with the
/// date: at the boot, and when other records have taken their place.
void RepairRecords();
