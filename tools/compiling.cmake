# How everything is compiled and linked, and what keeps that quick.

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

set(plain $<BOOL:$<TARGET_PROPERTY:PLAIN>>)
if(ZQ_SANITIZE)
    # No optimisation and line tables only: this is the build that developers wait for. char is unsigned, as on phones.
    set(code -O0 -g1 -D_GLIBCXX_ASSERTIONS -funsigned-char -fsanitize=${ZQ_SANITIZE} -fno-sanitize-recover=all)
    if(ZQ_SANITIZE MATCHES fuzzer)
        list(APPEND code -O1 -fno-sanitize=pointer-overflow) # RapidJSON adds to null pointers
    endif()
    add_link_options($<$<NOT:${plain}>:-fsanitize=${ZQ_SANITIZE}>)
elseif(ZQ_PHONE)
    set(code -O0 -w)
else()
    set(code -O3 -DNDEBUG)
endif()
add_compile_options(-fPIC -fno-semantic-interposition -pthread "$<${plain}:-O2;-DNDEBUG>" "$<$<NOT:${plain}>:${code}>")
add_link_options(-fuse-ld=lld)

# The warnings for our own sources; generated ones have none. They are errors with the compilers that we know, Debian
# 12's and 13's. When these optimise, they wrongly report overlapping copies in std::string's own code, and an overflow
# where code uses a later member of a record in an array.
add_library(strict INTERFACE)
target_compile_options(strict INTERFACE -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor
    -Wno-unused-parameter -Wno-missing-field-initializers)
if(CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13) # An init() may hide the base's.
    target_compile_options(strict INTERFACE -Wno-overloaded-virtual)
endif()
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION MATCHES "^1[24]\\.")
    target_compile_options(strict INTERFACE -Werror -Wno-restrict -Wno-stringop-overflow)
endif()
target_include_directories(strict INTERFACE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/Classes)

# For code that is compiled the same way in every build, optimised and never sanitized: after the first time it's in the
# cache.
function(compile_plain target)
    set_target_properties(${target} PROPERTIES PLAIN ON)
endfunction()

# For code that seldom changes: `count` sources make one unit.
function(compile_together target count)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE ${count})
endfunction()

# precompiled(NAME HEADER...): system headers that are parsed once for all targets with compile_quickly(TARGET NAME).
function(precompiled name)
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/empty.cpp CONTENT "")
    add_library(${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/empty.cpp)
    target_link_libraries(${name} PRIVATE strict)
    list(TRANSFORM ARGN REPLACE ".+" "<\\0>")
    target_precompile_headers(${name} PRIVATE ${ARGN})
endfunction()

set(usual_headers algorithm array chrono cmath deque functional map memory mutex optional set span sstream string
    unordered_map unordered_set variant vector google/protobuf/extension_set.h google/protobuf/generated_message_util.h
    google/protobuf/generated_enum_util.h)
precompiled(system_headers ${usual_headers})

# For the code that we work on. With sanitizers, each file compiles by itself, after the precompiled headers. Without
# them, up to eight files of a folder make one unit, so names that are private to a file must be unique in its folder.
function(compile_quickly target headers)
    if(ZQ_SANITIZE)
        target_precompile_headers(${target} REUSE_FROM ${headers})
        target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-fpch-preprocess>) # for the cache
        return()
    endif()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
    target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>) # takes files for headers
    get_target_property(sources ${target} SOURCES)
    foreach(source ${sources})
        cmake_path(ABSOLUTE_PATH source OUTPUT_VARIABLE folder)
        cmake_path(GET folder PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(MAKE_C_IDENTIFIER ${folder} unit)
        list(LENGTH in_${unit} before)
        math(EXPR batch "${before} / 8")
        list(APPEND in_${unit} ${source})
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${unit}_${batch})
    endforeach()
endfunction()
