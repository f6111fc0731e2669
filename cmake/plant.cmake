# The building blocks of every folder's CMakeLists.txt. A folder is one static library of all its
# .cpp files; what stands in its tests/ folder becomes one test program.

add_library(plant_options INTERFACE)
target_compile_options(plant_options INTERFACE -Wall -Wextra -Werror -Wno-error=deprecated-declarations)
target_compile_definitions(plant_options INTERFACE QT_NO_CAST_TO_ASCII QT_NO_FOREACH)
target_include_directories(plant_options INTERFACE ${PROJECT_SOURCE_DIR})
# Debug information for the machines that need it, without doubling the build.
target_compile_options(plant_options INTERFACE $<$<CONFIG:RelWithDebInfo>:-g1>)

# Programs that feed their code with ever new input until it breaks:
#   cmake -B build-fuzz -G Ninja -DCMAKE_CXX_COMPILER=clang++ -DPLANT_FUZZERS=ON
option(PLANT_FUZZERS "Build the fuzzers, with clang" OFF)
if(PLANT_FUZZERS)
    target_compile_options(plant_options INTERFACE -fsanitize=fuzzer-no-link,address,undefined
                           -fno-sanitize-recover=all)
    target_link_options(plant_options INTERFACE -fsanitize=address,undefined)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
    if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
        target_compile_options(plant_options INTERFACE -fpch-preprocess)
    endif()
endif()

# The Qt headers that nearly every file reads, compiled once.
add_library(plant_headers STATIC ${CMAKE_CURRENT_LIST_DIR}/qt_headers.cpp)
target_link_libraries(plant_headers PUBLIC plant_options Qt6::Core)
target_precompile_headers(plant_headers PRIVATE
    <QByteArray> <QDateTime> <QHash> <QList> <QMap> <QString> <QStringList> <QVariant>
    <algorithm> <functional> <memory> <optional> <string> <unordered_map> <utility> <vector>)

# CMake runs moc again only when a header that it knew has changed, and so overlooks a new one.
function(plant_moc name enabled)
    set_target_properties(${name} PROPERTIES AUTOMOC ${enabled})
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
endfunction()

# plant_library(NAME [LINKS ...] [PRIVATE_LINKS ...] [PARTS ...] [MOC]). PARTS are sub-folders that
# belong to the same library.
function(plant_library name)
    cmake_parse_arguments(ARG "MOC" "" "LINKS;PRIVATE_LINKS;PARTS" ${ARGN})
    list(TRANSFORM ARG_PARTS REPLACE "(.+)" "${CMAKE_CURRENT_SOURCE_DIR}/\\1/*.cpp")
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp
         ${CMAKE_CURRENT_SOURCE_DIR}/internal/*.cpp ${ARG_PARTS})
    if(ARG_MOC)
        file(GLOB headers CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.h
             ${CMAKE_CURRENT_SOURCE_DIR}/internal/*.h)
    endif()
    add_library(${name} STATIC ${sources} ${headers})
    plant_moc(${name} ${ARG_MOC})
    target_link_libraries(${name} PUBLIC plant_options Qt6::Core ${ARG_LINKS}
                          PRIVATE ${ARG_PRIVATE_LINKS})
    target_precompile_headers(${name} REUSE_FROM plant_headers)
endfunction()

# Where programs stand, with what they look for beside them.
set(PLANT_PROGRAMS ${PROJECT_BINARY_DIR}/programs)

# plant_program(NAME [LINKS ...] [MOC]): the folder's .cpp files as a program.
function(plant_program name)
    cmake_parse_arguments(ARG "MOC" "" "LINKS" ${ARGN})
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp
         ${CMAKE_CURRENT_SOURCE_DIR}/*.h)
    add_executable(${name} ${sources})
    plant_moc(${name} ${ARG_MOC})
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${PLANT_PROGRAMS})
    add_dependencies(${name} translation_tables)
    target_link_libraries(${name} PRIVATE plant_options ${ARG_LINKS})
    target_precompile_headers(${name} REUSE_FROM plant_headers)
endfunction()

# plant_tests(LIBRARY [LINKS ...]): tests/*.cpp as the test program LIBRARY_tests.
function(plant_tests library)
    cmake_parse_arguments(ARG "" "" "LINKS" ${ARGN})
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/tests/*.cpp)
    add_executable(${library}_tests ${sources})
    target_link_libraries(${library}_tests PRIVATE ${library} platform_testing ${ARG_LINKS})
    target_precompile_headers(${library}_tests REUSE_FROM plant_headers)
    add_test(NAME ${library} COMMAND ${library}_tests)
    set_tests_properties(${library} PROPERTIES TIMEOUT 600)
endfunction()

# plant_benchmark(NAME [LINKS ...]): bench/NAME.cpp as a program to run by hand.
function(plant_benchmark name)
    cmake_parse_arguments(ARG "" "" "LINKS" ${ARGN})
    add_executable(${name} ${CMAKE_CURRENT_SOURCE_DIR}/bench/${name}.cpp)
    target_link_libraries(${name} PRIVATE plant_options ${ARG_LINKS})
    target_precompile_headers(${name} REUSE_FROM plant_headers)
endfunction()

# plant_fuzzer(NAME [LINKS ...]): fuzz/NAME.cpp as the program fuzz_NAME, when fuzzers are asked for.
function(plant_fuzzer name)
    cmake_parse_arguments(ARG "" "" "LINKS" ${ARGN})
    if(PLANT_FUZZERS)
        add_executable(fuzz_${name} ${CMAKE_CURRENT_SOURCE_DIR}/fuzz/${name}.cpp)
        target_link_libraries(fuzz_${name} PRIVATE plant_options ${ARG_LINKS})
        target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
    endif()
endfunction()

# Every folder below this one that has a CMakeLists.txt.
function(plant_subfolders)
    file(GLOB lists CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*/CMakeLists.txt)
    foreach(list ${lists})
        cmake_path(GET list PARENT_PATH folder)
        add_subdirectory(${folder})
    endforeach()
endfunction()
