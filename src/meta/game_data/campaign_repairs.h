#pragma once

/// Brings the campaign of an old save up to date, and one from a build with more worlds back into those of this one.
void RepairCampaign();
