#pragma once

#include <string>

struct SkillTreeItem;
struct StatConfig;

/// What the windows write about a hero's skills.
namespace SkillTexts {

/// With the nodes that the player has bought.
int PassiveLevel(int heroId);
/// Empty for a node that only finds equipment.
std::string DescribeNode(const SkillTreeItem& node, int heroId);
/// "Attack +5%", with the bonus in green.
std::string DescribeBonus(const StatConfig& bonus);

}  // namespace SkillTexts
