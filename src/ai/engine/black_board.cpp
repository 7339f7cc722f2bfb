/*
 * Fills a blackboard's stores from its definition, with a default value for each declared key.
 * Having an entry is what makes a key valid, so this must happen before a value is set or read.
 */
#include "ai/engine/black_board.h"

REGISTER_COMPONENT(BlackBoard)
REGISTER_TYPE(BlackBoardDefinition)

void BlackBoard::Init() {
  if (isInitialized) return;
  if (!blackBoard) throw std::logic_error(fmt::format("The blackboard of {} has no definition", Owner().name));
  for (const auto& [key, type] : blackBoard->definitions) {
    const auto clear = [id = key.Value](auto& store) { store.values[id] = {}; };
    switch (type) {
        // clang-format off
      case KeyType::Vector3: clear(vector3s); break;
      case KeyType::Vector2: clear(vector2s); break;
      case KeyType::Object: clear(objects); break;
      case KeyType::Float: clear(floats); break;
      case KeyType::Int: clear(ints); break;
      case KeyType::Bool: clear(bools); break;
      case KeyType::EngineObject: clear(engineObjects); break;
      case KeyType::GameObject: clear(gameObjects); break;
      case KeyType::String: clear(strings); break;
        // clang-format on
    }
  }
  isInitialized = true;
}

void BlackBoard::Reset() {
  // `Init` returns at once while the flag is set, so it has to be dropped first. The entries are
  // then overwritten with defaults.
  isInitialized = false;
  Init();
}

void BlackBoard::ThrowMissing(const char* message, uint32_t key) {
  throw std::invalid_argument(fmt::format(fmt::runtime(message), key));
}
