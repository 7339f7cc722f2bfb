#include "backend/rate_limit.h"

#include "backend/backend_call.h"

void RateLimit::Count(const std::string& client, DateTime now) {
  if (client.empty()) return;
  const auto isOver = [&](DateTime time) { return (now - time).WholeSeconds() >= seconds; };
  std::erase_if(past, [&](const auto& entry) { return isOver(entry.second.back()); });
  std::deque<DateTime>& own = past[client];
  while (!own.empty() && isOver(own.front())) own.pop_front();
  if (own.size() >= times) throw Refusal{429, int(ResponseCode::InvalidRequest), "Try again later"};
  own.push_back(now);
}
