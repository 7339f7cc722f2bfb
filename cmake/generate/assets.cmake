# The tables that follow a curve.
add_custom_command(
  OUTPUT ${GENERATED_DIR}/assets.stamp
  COMMAND Python3::Interpreter ${CMAKE_CURRENT_LIST_DIR}/tables.py ${CMAKE_SOURCE_DIR}/assets ${GENERATED_DIR}
  DEPENDS ${CMAKE_CURRENT_LIST_DIR}/tables.py
  DEPFILE ${GENERATED_DIR}/assets.d
  COMMENT "Deriving tables from the assets")
add_custom_target(derived_from_assets DEPENDS ${GENERATED_DIR}/assets.stamp)
add_dependencies(generated derived_from_assets)

# Apart from `generated`, so that a text that is not written yet only fails a build of everything.
add_custom_target(check_keys ALL
  COMMAND Python3::Interpreter ${CMAKE_SOURCE_DIR}/scripts/check-keys
  COMMENT "Checking the keys that the code names")
