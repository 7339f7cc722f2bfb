# The icons that the game names, as SVG files in generated/assets/icons/.
add_custom_target(icons
  COMMAND Python3::Interpreter ${CMAKE_CURRENT_LIST_DIR}/icons.py ${GENERATED_DIR}/assets/icons assets src tests bench
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  COMMENT "Extracting icons")
add_dependencies(generated icons)

# The per-pixel loops would take seconds a frame unoptimised. Other flags rule out the shared precompiled header.
set_source_files_properties(src/platform/draw/rasteriser.cpp PROPERTIES
  COMPILE_OPTIONS "-O2;-fno-sanitize=all" SKIP_PRECOMPILE_HEADERS ON)
