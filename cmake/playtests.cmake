# The tests that run whole programs. Each script in tests/playtests/ is one.
function(add_whole_game_test name)
  add_test(NAME game.${name} COMMAND ${ARGN} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(game.${name} PROPERTIES TIMEOUT 1800 COST 1000)
endfunction()

add_whole_game_test(assets playtest --check-assets)
set_tests_properties(game.assets PROPERTIES FAIL_REGULAR_EXPRESSION "lacks the component that it is named after")
add_whole_game_test(monkey playtest --monkey 300)
add_whole_game_test(same_picture ${CMAKE_SOURCE_DIR}/tests/playtests/same-picture $<TARGET_FILE:playtest>)

file(GLOB scripts CONFIGURE_DEPENDS tests/playtests/*.playtest)
foreach(script IN LISTS scripts)
  get_filename_component(name ${script} NAME_WE)
  add_whole_game_test(playtest.${name} playtest ${script})
endforeach()

# Every window, with the arrow keys and a first Enter. In parts, since each window takes a game of its own.
set(key_parts 16)
math(EXPR last_key_part "${key_parts} - 1")
foreach(part RANGE ${last_key_part})
  file(CONFIGURE OUTPUT keys/${part}.playtest CONTENT "try-keys ${part} ${key_parts}\n")
  add_whole_game_test(keys.${part} playtest keys/${part}.playtest)
endforeach()

add_whole_game_test(window ${CMAKE_SOURCE_DIR}/tests/playtests/real-window $<TARGET_FILE:gloamblade>)
add_whole_game_test(shared_backend ${Python3_EXECUTABLE} ${CMAKE_SOURCE_DIR}/tests/playtests/shared-backend
                    $<TARGET_FILE:gloamblade> $<TARGET_FILE:gloamblade-backend>)
