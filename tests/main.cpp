// The main function of every test program.

#include "tests/support/flaws.h"

#include <gtest/gtest.h>

// These functions are weak, because programs with a Java runtime have their own in host/sanitizers.cpp.
#define OURS extern "C" __attribute__((weak, visibility("default")))

// Disables a check of thread-local variables. It can fail with the graphics driver, which is loaded at run time.
OURS const char* __asan_default_options()
{
    return "intercept_tls_get_addr=0";
}

// Prints the call stack of each fault.
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// Ignores leaks of the graphics driver, but not our own. The driver sometimes leaks a render target because of a race
// between its threads. On Debian 13 it also leaks a few bytes at exit.
OURS const char* __lsan_default_suppressions()
{
    return "leak:_dri.so\nleak:libgallium\n";
}

OURS const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    failTestsOnFlaws();
    return RUN_ALL_TESTS();
}
