#pragma once

#include <memory>
#include <string>
#include <vector>

class DataEntity;

/// A program that links only the lower layers does not know the entity types of the higher ones, and skips them.
enum class UnknownEntityTypes { Skip, Reject };

/// The entity in an asset, or each entity of an asset that is a list. Throws JsonError.
std::vector<std::shared_ptr<DataEntity>> ReadEntityFile(const std::string& key, UnknownEntityTypes unknown);
