// Every test program starts here.

#include "tests/support/flaws.h"

#include <gtest/gtest.h>

// Programs with a Java runtime have these in host/sanitizers.cpp.
#define OURS extern "C" __attribute__((weak, visibility("default")))

// The graphics driver is loaded at run time, and the sanitizer may misjudge where it keeps its thread-local variables.
OURS const char* __asan_default_options()
{
    return "intercept_tls_get_addr=0";
}

// Shows not only where a fault is, but also the calls that led there.
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// When its threads race, the graphics driver now and then leaks a render target, and that of Debian 13 leaks a few
// bytes at exit. Leaks of our own memory are still reported.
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
