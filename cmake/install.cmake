# `cmake --install build/release --prefix DIR` installs the game. With ~/.local or /usr/local for DIR, it also stands in
# the desktop's menu of applications.
install(TARGETS gloamblade DESTINATION bin)

# `Paths` looks for the assets there, because the player's saves are in ~/.local/share/gloamblade. What an earlier
# install left goes first: an asset that has moved since would be there twice, and neither would load.
install(CODE [[file(REMOVE_RECURSE "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}/share/games/gloamblade")]])
install(DIRECTORY assets DESTINATION share/games/gloamblade PATTERN *.gen.json EXCLUDE)
install(DIRECTORY ${GENERATED_DIR}/assets DESTINATION share/games/gloamblade/generated)

# It credits the icons' artists, as their licence asks of each copy.
install(FILES README.md DESTINATION share/doc/gloamblade)
install(FILES programs/gloamblade/gloamblade.svg DESTINATION share/icons/hicolor/scalable/apps)
# The entry holds the program's whole path, because desktops do not look for programs in every DIR.
set(entry gloamblade.desktop)
install(CODE "
  get_filename_component(program \"\${CMAKE_INSTALL_PREFIX}/bin/gloamblade\" ABSOLUTE)
  configure_file(\"${CMAKE_SOURCE_DIR}/programs/gloamblade/${entry}\" \"${CMAKE_BINARY_DIR}/${entry}\" @ONLY)")
install(FILES ${CMAKE_BINARY_DIR}/${entry} DESTINATION share/applications)
