#pragma once

#include <limits>
#include <string>

#include "platform/core/object.h"
#include "platform/data/fields.h"

/// Authored data that the game finds by a fixed number: a boon, a skill, a preset, an item definition. Every caller
/// shares the one object, so clone it before changing it. See docs/tables.md.
class DataEntity : public Object {
 public:
  static constexpr int kNoKey = std::numeric_limits<int>::min();

  int DbKey() const { return m_dbKey; }
  int GetDbKey() const { return m_dbKey; }
  void SetDbKey(int id) { m_dbKey = id; }
  /// Takes `id`, or the next key above it that the database does not hold.
  void SetDbKeyManually(int id) { m_dbKey = GenerateUniqueId(id); }
  /// The smallest key from `start` on that the database does not hold.
  static int GenerateUniqueId(int start);

  virtual std::string Title() const { return title; }
  virtual void SetTitle(std::string text) { title = std::move(text); }
  /// The name of the entity's sprite; empty when it has none.
  std::string GetDataIcon() const { return GetDataIconInternal(); }

  /// Gives the fields the values with which an authoring tool starts a new entity. The key stays.
  virtual void Reset();

  std::string title = "Blank";
  std::string description;

 protected:
  DataEntity() = default;
  virtual std::string GetDataIconInternal() const { return {}; }

 private:
  int m_dbKey = kNoKey;
  FIELDS(DataEntity, Named("db_key", m_dbKey), title, description)
};
