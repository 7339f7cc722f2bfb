# Targets follow the folders, so adding a file never means editing a list:
#   src/a/b/           the library a_b
#   tests/a/           the test program a_tests, linked with the layer of src/a and those below it
#   programs/name/     the program of that name, linked with the whole game
#   bench/             the program bench
# Only playtest, bench and the tests of the menus, which play the whole game, are linked with src/bots/.

function(add_precompiled_header name folder header)
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/${name}.cpp)
  target_link_libraries(${name} PRIVATE dependencies)
  target_include_directories(${name} PRIVATE ${folder})
  target_precompile_headers(${name} PRIVATE <${header}>)
  # It holds the paths of its own checkout, so it is never taken from the cache.
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
  file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch.sum "")
endfunction()

function(use_project_settings target precompiled)
  target_include_directories(${target} PRIVATE src ${GENERATED_DIR})
  target_link_libraries(${target} PRIVATE dependencies)
  target_precompile_headers(${target} REUSE_FROM ${precompiled})
  add_dependencies(${target} generated)
endfunction()

add_precompiled_header(precompiled src platform/precompiled.h)
add_precompiled_header(test_precompiled tests support/precompiled.h)
target_link_libraries(test_precompiled PRIVATE GTest::gmock)

# Object libraries, because types register themselves by name and nothing else may refer to them.
file(STRINGS layers.txt rows REGEX "^[a-z]")
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS layers.txt)
set(libraries "")
foreach(row IN LISTS rows)
  separate_arguments(layers UNIX_COMMAND ${row})
  foreach(layer IN LISTS layers)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src src/${layer}/*.cpp)
    foreach(source IN LISTS sources)
      string(REGEX MATCH "^${layer}(/[^/]+/)?" folder ${source})
      string(REGEX REPLACE "/$" "" folder ${folder})
      string(REPLACE "/" "_" library ${folder})
      if(NOT TARGET ${library})
        add_library(${library} OBJECT)
        use_project_settings(${library} precompiled)
        list(APPEND libraries ${library})
      endif()
      target_sources(${library} PRIVATE src/${source})
    endforeach()
  endforeach()
  foreach(layer IN LISTS layers)
    set(libraries_under_${layer} ${libraries})
  endforeach()
endforeach()

set_property(SOURCE src/platform/core/paths.cpp PROPERTY COMPILE_DEFINITIONS
  SOURCE_DIR="${CMAKE_SOURCE_DIR}" GENERATED_DIR="${GENERATED_DIR}")

function(add_program name folder precompiled)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(sources)
    add_executable(${name} ${sources})
    use_project_settings(${name} ${precompiled})
    target_link_libraries(${name} PRIVATE ${ARGN})
  endif()
endfunction()

file(GLOB programs CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/programs programs/*)
foreach(program IN LISTS programs)
  if(program STREQUAL playtest)
    add_program(${program} programs/${program} precompiled ${libraries})
  else()
    add_program(${program} programs/${program} precompiled ${libraries_under_app})
  endif()
endforeach()
foreach(layer IN ITEMS meta arena tools app)
  set(libraries_under_${layer} ${libraries})
endforeach()
add_program(bench bench precompiled ${libraries} benchmark::benchmark_main)

enable_testing()
add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}/=) # A failure names its file within the checkout.
file(GLOB support CONFIGURE_DEPENDS tests/support/*.cpp)
if(support)
  add_library(test_support OBJECT ${support})
  use_project_settings(test_support test_precompiled)
  target_include_directories(test_support PUBLIC tests)
  target_link_libraries(test_support PUBLIC GTest::gmock)
endif()
foreach(row IN LISTS rows)
  separate_arguments(layers UNIX_COMMAND ${row})
  foreach(layer IN LISTS layers)
    string(REPLACE "/" "_" area ${layer})
    add_program(${area}_tests tests/${layer} test_precompiled ${libraries_under_${layer}} test_support)
    if(TARGET ${area}_tests)
      string(APPEND test_programs " ${CMAKE_BINARY_DIR}/${area}_tests")
    endif()
  endforeach()
endforeach()

# Ctest asks the programs for their tests when it starts.
file(CONFIGURE OUTPUT tests.cmake @ONLY CONTENT [[
execute_process(COMMAND @Python3_EXECUTABLE@ @CMAKE_SOURCE_DIR@/cmake/list-tests@test_programs@
                OUTPUT_FILE @CMAKE_BINARY_DIR@/listed_tests.cmake RESULT_VARIABLE result)
if(result)
  message(FATAL_ERROR "The tests could not be listed")
endif()
include(@CMAKE_BINARY_DIR@/listed_tests.cmake)
]])
set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${CMAKE_BINARY_DIR}/tests.cmake)
