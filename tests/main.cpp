// Every test program starts here.

#include "tests/support/flaws.h"

#include <gtest/gtest.h>

// Programs with a Java runtime have these in host/sanitizers.cpp.
#define OURS extern "C" __attribute__((weak, visibility("default")))

// The graphics driver is loaded late.
OURS const char* __asan_default_options()
{
    return "intercept_tls_get_addr=0";
}

// Not only where a fault is, but who led there
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// When its threads race, that driver now and then loses a picture that was drawn into, and Debian 13's forgets a few
// bytes at its end. Our own memory is still watched.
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
