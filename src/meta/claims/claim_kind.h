#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "platform/core/task.h"
#include "platform/data/json.h"
#include "server/cloud/response.h"

class Scope;

/// How one kind of claim is asked for, and what its answer brings. Both may run in a later session than the one in
/// which the player made the claim, so they know only its details.
struct ClaimKind {
  using Details = const Json&;

  std::string name;
  /// Sends the request at once.
  std::function<Task<ResponsePtr>(Details, Scope&)> ask;
  /// An answer, and whether whoever made the claim no longer waits for it.
  struct Answer {
    ResponsePtr reply;
    bool isLate = false;
  };
  /// Grants what the claim was for, or gives back what it cost, in the frame in which the claim is struck off. If it
  /// fails the claim is kept, so it reads all that it needs before it grants anything.
  std::function<void(Details, const Answer& answer, Scope&)> settle;
  /// Whether it brings what the back end gives only once. The cloud's copy of the save then gets it at once.
  bool bringsGoods = false;
  /// Takes what it costs in this save: as it is made, and once more if a cloud save from before it was loaded since.
  /// `time` is that of the player's tap.
  std::function<void(Scope&, int64_t time)> pay;
};

/// The claims of one feature, which it declares beside its own code.
class ClaimKinds {
 public:
  ClaimKinds(std::initializer_list<ClaimKind> kinds);

  /// Null for a claim of a version that knew more kinds.
  static const ClaimKind* Find(const std::string& name);
};
