# `cmake --install build --prefix FOLDER` makes a folder that runs from anywhere: the game with its data, in which each
# font has its licence beside it. The component meta_server is that server with the same data, and may go into the same
# folder. Run build/content before.

function(install_with_data program)
    install(TARGETS ${program} DESTINATION . COMPONENT ${program} ${ARGN})
    # without what only the content step reads
    install(DIRECTORY ${PROJECT_BINARY_DIR}/data DESTINATION . COMPONENT ${program} ${ARGN}
        PATTERN data/Cache EXCLUDE
        PATTERN data/bakes.json EXCLUDE)
endfunction()

install_with_data(game)
install(DIRECTORY content/StreamingAssets DESTINATION content COMPONENT game)
install_with_data(meta_server EXCLUDE_FROM_ALL)
