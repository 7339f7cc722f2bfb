#pragma once

/// The game's pages on the web. Their addresses are settings of the general table.
namespace Links {

void OpenStorePage();
/// Where players give feedback and get help.
void OpenCommunity();

}  // namespace Links
