/*
 * Keeps the times of each client's counted events and refuses while too many are recent.
 */
#include "backend/rate_limit.h"

#include "backend/backend_call.h"

void RateLimit::Check(const std::string& client, DateTime now) {
  const auto isOver = [&](DateTime time) { return (now - time).WholeSeconds() >= seconds; };
  // Whoever remains has a recent last entry, so the loop below cannot empty his queue.
  std::erase_if(past, [&](const auto& entry) { return isOver(entry.second.back()); });
  const auto own = past.find(client);
  if (own == past.end()) return;
  while (isOver(own->second.front())) own->second.pop_front();
  if (own->second.size() >= times) throw Refusal::TooSoon("Try again later");
}

void RateLimit::Count(const std::string& client, DateTime now) {
  if (client.empty()) return;
  // A refused attempt throws here and is not counted.
  Check(client, now);
  past[client].push_back(now);
}
