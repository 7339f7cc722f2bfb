/*
 * Parses the identities that a spawn entry waits for and draws a random enemy from a pool,
 * throwing when the pool is empty.
 */
#include "config/layouts/room_layout.h"

#include <stdexcept>

#include "foundation/math/random_utils.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"

std::vector<int> RemoteRoomEnemyLayoutConfig::AwaitedIdentities() const {
  std::vector<int> identities;
  // A param of "3;5" gives 3, then 5.
  for (const auto& part : Strings::Split(param, ";")) identities.push_back(Parse<int>(part));
  return identities;
}

const std::string& EnemyPoolConfig::GetRandomEnemy() const {
  const std::string* enemy = MathUtils::Random(enemies);
  if (!enemy) throw std::out_of_range("The enemy pool " + enemyPoolId + " is empty");
  return *enemy;
}
