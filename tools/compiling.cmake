# Compiler and linker options, and functions that make compiling faster.

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

set(plain $<BOOL:$<TARGET_PROPERTY:PLAIN>>)
if(ZQ_SANITIZE)
    # Tests are built often, so they compile quickly: without optimisation, and with line tables as the only debug
    # information. char is unsigned, as on phones.
    set(code -O0 -g1 -D_GLIBCXX_ASSERTIONS -funsigned-char -fsanitize=${ZQ_SANITIZE} -fno-sanitize-recover=all)
    if(ZQ_SANITIZE MATCHES fuzzer)
        list(APPEND code -O1 -fno-sanitize=pointer-overflow) # RapidJSON does arithmetic with null pointers
    endif()
    add_link_options($<$<NOT:${plain}>:-fsanitize=${ZQ_SANITIZE}>)
elseif(ZQ_PHONE)
    set(code -O0 -w)
else()
    set(code -O3 -DNDEBUG)
endif()
add_compile_options(-fPIC -fno-semantic-interposition -pthread "$<${plain}:-O2;-DNDEBUG>" "$<$<NOT:${plain}>:${code}>")
add_link_options(-fuse-ld=lld)

# The warnings for our own code. Generated code is compiled without them. With the compilers of Debian 12 and 13, each
# warning is an error. Two warnings are switched off there, because these compilers also give them for correct code.
add_library(strict INTERFACE)
target_compile_options(strict INTERFACE -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor
    -Wno-unused-parameter -Wno-missing-field-initializers)
# Newer compilers warn if a class has an init() that hides the init() of its base class. We allow this.
if(CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
    target_compile_options(strict INTERFACE -Wno-overloaded-virtual)
endif()
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION MATCHES "^1[24]\\.")
    target_compile_options(strict INTERFACE -Werror -Wno-restrict -Wno-stringop-overflow)
endif()
target_include_directories(strict INTERFACE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/Classes)

# For code that rarely changes. It's compiled in the same way for every build, optimised and without sanitizers, so the
# compiler cache can be used for all of them.
function(compile_plain target)
    set_target_properties(${target} PROPERTIES PLAIN ON)
endfunction()

# For code that rarely changes: saves time by compiling `count` files at once, as if they were a single file.
function(compile_together target count)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE ${count})
endfunction()

# precompiled(NAME HEADER...) precompiles system headers. compile_quickly(TARGET NAME) uses them for a target.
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

# For code that changes often. With sanitizers, each file is compiled by itself and uses the precompiled headers.
# Without sanitizers, up to eight files of a folder are compiled as one unit, so file-local names must be unique in
# their folder.
function(compile_quickly target headers)
    if(ZQ_SANITIZE)
        target_precompile_headers(${target} REUSE_FROM ${headers})
        # Needed by the compiler cache.
        target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-fpch-preprocess>)
        return()
    endif()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
    # In files that are compiled together, G++ wrongly gives this warning, because it takes them for headers.
    target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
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
