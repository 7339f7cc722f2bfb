#pragma once

/// The back end's tables. Times are DateTime ticks, in UTC. Tickets, device ids and games codes are kept as digests.
inline constexpr char kBackendSchema[] = R"sql(
-- The latest time that was told, what the clock had shown then, and since which start of the computer.
CREATE TABLE IF NOT EXISTS told(only INTEGER PRIMARY KEY, time INTEGER, shown INTEGER, boot TEXT);
CREATE TABLE IF NOT EXISTS players(id TEXT PRIMARY KEY, title_id TEXT, created INTEGER, device_id TEXT UNIQUE,
  games_code TEXT UNIQUE, role INTEGER DEFAULT 0, data_version INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS sessions(ticket TEXT PRIMARY KEY, player TEXT);
CREATE INDEX IF NOT EXISTS sessions_by_player ON sessions(player);
CREATE TABLE IF NOT EXISTS player_data(player TEXT, key TEXT, value TEXT, is_public INTEGER, PRIMARY KEY(player, key));
CREATE TABLE IF NOT EXISTS generic_ids(service TEXT, id TEXT, player TEXT, PRIMARY KEY(service, id));
CREATE TABLE IF NOT EXISTS account_bans(id TEXT PRIMARY KEY, player TEXT, reason TEXT, active INTEGER);
-- A ban from before this table has no time.
CREATE TABLE IF NOT EXISTS account_ban_times(ban TEXT PRIMARY KEY, created INTEGER);
CREATE TABLE IF NOT EXISTS entries(board TEXT, player TEXT, score INTEGER, time INTEGER, json TEXT, UNIQUE(board, player));
CREATE INDEX IF NOT EXISTS entries_by_player ON entries(player);
CREATE INDEX IF NOT EXISTS generic_ids_by_player ON generic_ids(player);
CREATE INDEX IF NOT EXISTS entries_in_order ON entries(board, score DESC, time);

CREATE TABLE IF NOT EXISTS profiles(uid INTEGER PRIMARY KEY AUTOINCREMENT, player TEXT UNIQUE, json TEXT);
-- The UIDs below are left to the arena's bots.
INSERT INTO sqlite_sequence SELECT 'profiles', 100000 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence);
CREATE TABLE IF NOT EXISTS board_bans(player TEXT PRIMARY KEY, reason TEXT, time INTEGER, active INTEGER);
CREATE TABLE IF NOT EXISTS hack_reports(suspect TEXT, reporter TEXT, time INTEGER, PRIMARY KEY(suspect, reporter));

CREATE TABLE IF NOT EXISTS boards(id INTEGER PRIMARY KEY, mode INTEGER, season INTEGER, grp INTEGER, tier INTEGER,
  seated INTEGER DEFAULT 0, bots_moved INTEGER DEFAULT 0, UNIQUE(mode, season, grp));
-- How many seats of a board were taken from one address, of which this is the digest.
CREATE TABLE IF NOT EXISTS seats(address TEXT, board INTEGER, number INTEGER, PRIMARY KEY(address, board));
-- Who is on a board without a seat: only he sees himself there.
CREATE TABLE IF NOT EXISTS board_guests(board INTEGER, uid INTEGER, PRIMARY KEY(board, uid));
CREATE TABLE IF NOT EXISTS scores(board INTEGER, uid INTEGER, player TEXT, score INTEGER, time INTEGER,
  is_bot INTEGER DEFAULT 0, hidden INTEGER DEFAULT 0, PRIMARY KEY(board, uid));
CREATE INDEX IF NOT EXISTS scores_in_order ON scores(board, hidden, score DESC, time, uid);
CREATE INDEX IF NOT EXISTS scores_by_player ON scores(player);
-- `in_battle` is the second in which the battle began.
CREATE TABLE IF NOT EXISTS arena_dues(player TEXT PRIMARY KEY, tickets INTEGER DEFAULT 0, coins INTEGER DEFAULT 0,
  in_battle INTEGER DEFAULT 0, last_day INTEGER DEFAULT 0);
-- How many defeats, and victories, have counted for an arena defender on the last day on which any did.
CREATE TABLE IF NOT EXISTS defences(player TEXT, has_won INTEGER, day INTEGER, number INTEGER,
  PRIMARY KEY(player, has_won));
-- The last day on which a defender lost, or won, against somebody from an address, of which this is the digest.
CREATE TABLE IF NOT EXISTS attacks(address TEXT, defender TEXT, has_won INTEGER, day INTEGER,
  PRIMARY KEY(address, defender, has_won));
-- Requests that must not be carried out twice, and what they were answered.
CREATE TABLE IF NOT EXISTS claims(player TEXT, id TEXT, reply TEXT, PRIMARY KEY(player, id));
CREATE TABLE IF NOT EXISTS records(uid INTEGER, mode INTEGER, json TEXT, PRIMARY KEY(uid, mode));
-- The same of the seasons that the player has left, and those whose place has been rewarded.
CREATE TABLE IF NOT EXISTS left_seasons(uid INTEGER, mode INTEGER, season INTEGER, json TEXT,
  PRIMARY KEY(uid, mode, season));
CREATE TABLE IF NOT EXISTS rewarded_seasons(uid INTEGER, mode INTEGER, season INTEGER, PRIMARY KEY(uid, mode, season));
-- For which place. One that is fought in once more, as it had ended only by a clock that was ahead, owes the rest.
CREATE TABLE IF NOT EXISTS paid_places(uid INTEGER, mode INTEGER, season INTEGER, tier INTEGER, top INTEGER,
  PRIMARY KEY(uid, mode, season));

CREATE TABLE IF NOT EXISTS gift_codes(code TEXT PRIMARY KEY, rewards TEXT, expires INTEGER, usage_limit INTEGER,
  only_for TEXT DEFAULT '', active INTEGER DEFAULT 1, grants_role INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS redemptions(code TEXT, player TEXT, time INTEGER, PRIMARY KEY(code, player));
)sql";
