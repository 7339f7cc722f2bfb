#pragma once

class Database;

/// Lets so many other players climb the tower.
void AddTowerPlayers(Database& backend, int count);
