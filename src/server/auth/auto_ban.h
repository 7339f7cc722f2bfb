#pragma once

namespace AutoBan {

/// Acts on a reply that says the player is banned: marks the account, uploads the save once, and shows the notice.
void ForceBanFromServer();

}  // namespace AutoBan
