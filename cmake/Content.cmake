# Turns the sources under content/ into what the game reads at run time.
add_custom_target(content ALL
  COMMAND ${CMAKE_SOURCE_DIR}/tools/build-content ${CMAKE_SOURCE_DIR}/content ${CMAKE_BINARY_DIR}/content
  COMMENT "Content" VERBATIM)
