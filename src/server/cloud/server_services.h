#pragma once

class Scope;

/// Registers the cloud services in the app's scope: `IUserServices`, `ILiveOpsService`, `IArenaServices`,
/// `IBossRaidServices`, the three `ILeaderboardServices` and `TowerLeaderboardService`.
void RegisterServerServices(Scope& scope);
