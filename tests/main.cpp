// Every test program starts here.

#include "tests/support/flaws.h"

#include <gtest/gtest.h>

// Programs with a Java runtime have these in host/sanitizers.cpp.
#define OURS extern "C" __attribute__((weak, visibility("default")))

// Not only where a fault is, but who led there
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// Debian 13's graphics driver forgets a few bytes at its end.
OURS const char* __lsan_default_suppressions()
{
    return "leak:libgallium\n";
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
