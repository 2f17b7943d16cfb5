# Reading headers is most of the time that a file takes to compile, so every target gets precompiled ones: the
# libraries' if it stands low in the engine, else also those of the engine that nearly every file includes.
# Files still include what they use.

set(library_headers
    <algorithm> <any> <array> <atomic> <chrono> <cmath> <condition_variable> <coroutine> <cstdint> <cstring> <deque>
    <exception> <filesystem> <functional> <map> <memory> <mutex> <optional> <ranges> <set> <span> <string> <string_view>
    <tuple> <type_traits> <typeindex> <unordered_map> <unordered_set> <utility> <variant> <vector>
    <glm/gtc/matrix_transform.hpp> <glm/mat4x4.hpp> <glm/vec2.hpp> <glm/vec3.hpp> <glm/vec4.hpp>)

set(engine_headers
    assets/asset.h assets/ref.h base/color.h base/engine_log.h base/event_list.h base/format.h base/guid.h base/rect.h
    describe/type_builder.h describe/type_table.h loop/fiber.h loop/task.h loop/waits.h net/network_stream.h
    scene/scene_behaviour.h scene/scene_node.h scene/transform.h)
list(TRANSFORM engine_headers PREPEND ${PROJECT_SOURCE_DIR}/src/engine/)

# The headers of an updated package are often older than the last build. Ninja takes them for unchanged, and clang
# refuses what was precompiled from others. So that depends on their hashes, which ninja looks at when dpkg has been at
# work.
function(add_precompiled name)
    set(precompiled CMakeFiles/${name}.dir/cmake_pch.hxx)
    set(hashes ${PROJECT_BINARY_DIR}/${name}.hashes)
    add_custom_command(OUTPUT ${hashes} DEPENDS /var/lib/dpkg/status VERBATIM
        COMMAND ${PROJECT_SOURCE_DIR}/cmake/hash_packages_headers.sh ${hashes}
            ${CMAKE_CXX_COMPILER} -std=c++23 -I ${PROJECT_SOURCE_DIR}/src ${precompiled})
    set_property(SOURCE ${PROJECT_BINARY_DIR}/${precompiled}.cxx PROPERTY OBJECT_DEPENDS ${hashes})

    add_library(${name} OBJECT ${PROJECT_SOURCE_DIR}/src/precompiled.cpp)
    target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
    target_precompile_headers(${name} PRIVATE ${library_headers} ${ARGN})
endfunction()

add_precompiled(precompiled)
add_precompiled(precompiled_engine ${engine_headers})
set(folders src)
if(TARGET tests)
    add_precompiled(precompiled_tests <gtest/gtest.h>)
    add_precompiled(precompiled_engine_tests ${engine_headers} <gtest/gtest.h>)
    target_link_libraries(precompiled_tests PRIVATE GTest::gtest)
    target_link_libraries(precompiled_engine_tests PRIVATE GTest::gtest)
    list(APPEND folders tests bench)
endif()

# Whether a target links engine_input, the first module that may include all of those.
function(stands_on_engine target result)
    set(open ${target})
    set(seen)
    while(open)
        list(POP_BACK open next)
        if(next STREQUAL engine_input)
            set(${result} TRUE PARENT_SCOPE)
            return()
        elseif(TARGET ${next} AND NOT next IN_LIST seen)
            list(APPEND seen ${next})
            get_property(own TARGET ${next} PROPERTY LINK_LIBRARIES)
            get_property(handed_on TARGET ${next} PROPERTY INTERFACE_LINK_LIBRARIES)
            list(APPEND open ${own} ${handed_on})
        endif()
    endwhile()
    set(${result} FALSE PARENT_SCOPE)
endfunction()

foreach(folder IN LISTS folders)
    get_property(targets DIRECTORY ${folder} PROPERTY BUILDSYSTEM_TARGETS)
    foreach(target IN LISTS targets)
        get_target_property(type ${target} TYPE)
        if(NOT type MATCHES "STATIC_LIBRARY|EXECUTABLE")
            continue()
        endif()
        set(headers precompiled)
        stands_on_engine(${target} is_high)
        if(is_high)
            string(APPEND headers _engine)
        endif()
        if(target MATCHES "_tests$")
            string(APPEND headers _tests)
        endif()
        target_precompile_headers(${target} REUSE_FROM ${headers})
    endforeach()
endforeach()
