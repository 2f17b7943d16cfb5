# A module is one library: some folders under src/ and the modules that they may include.
#
#   game_module(NAME FOLDERS folder... USES module... LIBRARIES target...)
#
# All headers lie under one src/, so linking alone does not stop a wrong include. Each library
# therefore depends on a check of its include lines, and a forbidden one fails the build.

# The standard library's stable algorithms use what it calls deprecated itself.
set(GAME_WARNINGS -Wall -Wextra -Wshadow -Wnon-virtual-dtor -Wimplicit-fallthrough -Werror -Wno-deprecated-declarations)

function(game_module name)
    cmake_parse_arguments(MODULE "" "" "FOLDERS;USES;LIBRARIES" ${ARGN})

    set(reach ${MODULE_FOLDERS})
    foreach(used IN LISTS MODULE_USES)
        get_property(folders GLOBAL PROPERTY game_reach_${used})
        list(APPEND reach ${folders})
    endforeach()
    list(REMOVE_DUPLICATES reach)
    set_property(GLOBAL PROPERTY game_reach_${name} ${reach})

    set(sources)
    set(headers)
    # what begins with a dot is an editor's
    foreach(folder IN LISTS MODULE_FOLDERS)
        file(GLOB_RECURSE more CONFIGURE_DEPENDS ${folder}/[^.]*.cpp)
        list(APPEND sources ${more})
        file(GLOB_RECURSE more CONFIGURE_DEPENDS ${folder}/[^.]*.h)
        list(APPEND headers ${more})
    endforeach()

    if(NOT sources)
        add_library(${name} INTERFACE)
        target_link_libraries(${name} INTERFACE ${MODULE_USES} ${MODULE_LIBRARIES})
        target_include_directories(${name} INTERFACE ${PROJECT_SOURCE_DIR}/src)
        return()
    endif()

    set(checked ${CMAKE_CURRENT_BINARY_DIR}/${name}.includes)
    string(REPLACE ";" "," own "${MODULE_FOLDERS}")
    string(REPLACE ";" "," reach "${reach}")
    add_custom_command(
        OUTPUT ${checked}
        COMMAND python3 ${PROJECT_SOURCE_DIR}/cmake/check_includes.py ${PROJECT_SOURCE_DIR}/src ${checked} ${name} ${own} ${reach}
        DEPENDS ${sources} ${headers} ${PROJECT_SOURCE_DIR}/cmake/check_includes.py
        VERBATIM)
    # a target of its own: as one of the library's sources it would wait until all used libraries are built
    add_custom_target(${name}_includes DEPENDS ${checked})

    add_library(${name} STATIC ${sources})
    add_dependencies(${name} ${name}_includes)
    target_compile_options(${name} PRIVATE ${GAME_WARNINGS})
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC ${MODULE_USES} ${MODULE_LIBRARIES})
endfunction()

# The headers of the libraries are needed only where game_module names them.
find_package(fmt REQUIRED)
find_package(glm REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(ZLIB REQUIRED)
find_package(PNG REQUIRED)
find_package(Freetype REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)

# librsvg brings dozens of libraries along, which only programs that bake sprites should have to load.
find_package(PkgConfig REQUIRED)
pkg_check_modules(RSVG REQUIRED librsvg-2.0)
list(TRANSFORM RSVG_INCLUDE_DIRS PREPEND -isystem OUTPUT_VARIABLE RSVG_SYSTEM_INCLUDES)
list(JOIN RSVG_LDFLAGS , RSVG_IF_NEEDED)
set(RSVG_IF_NEEDED -Wl,--push-state,--as-needed,${RSVG_IF_NEEDED},--pop-state)

# Readers of files and type tables run in every test: they are optimised in every build but those without any
# optimisation, whose precompiled headers they couldn't use.
function(game_optimise)
    if(NOT CMAKE_CXX_FLAGS_DEBUG MATCHES "-O[1-3]")
        return()
    endif()
    foreach(name IN LISTS ARGN)
        get_target_property(type ${name} TYPE)
        if(type STREQUAL "STATIC_LIBRARY")
            target_compile_options(${name} PRIVATE $<$<CONFIG:Debug>:-O2>)
        endif()
    endforeach()
endfunction()
