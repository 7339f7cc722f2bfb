# Key constants and tables that follow a curve. The script leaves unchanged files alone, so a new asset or text
# recompiles only the files that include its own group's or table's header.
set(derive ${Python3_EXECUTABLE} ${CMAKE_SOURCE_DIR}/scripts/derive-from-assets ${CMAKE_SOURCE_DIR}/assets ${GENERATED_DIR})

# The build must know the headers in advance, so a new group or string table configures it again.
file(GLOB string_tables CONFIGURE_DEPENDS assets/strings/en/*)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS assets/key_groups.json)
execute_process(COMMAND ${derive} --list-headers OUTPUT_VARIABLE key_headers COMMAND_ERROR_IS_FATAL ANY)

add_custom_command(
  OUTPUT ${GENERATED_DIR}/assets.stamp
  BYPRODUCTS ${key_headers}
  COMMAND ${derive}
  DEPENDS scripts/derive-from-assets
  DEPFILE ${GENERATED_DIR}/assets.d
  COMMENT "Deriving keys and tables from the assets")
add_custom_target(derived_from_assets DEPENDS ${GENERATED_DIR}/assets.stamp)
add_dependencies(generated derived_from_assets)
