// Every test program starts here.

#include "tests/support/flaws.h"

#include <gtest/gtest.h>

// Not only where a fault is, but who led there. Programs with a Java runtime have this in host/sanitizers.cpp.
extern "C" __attribute__((weak, visibility("default"))) const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    failTestsOnFlaws();
    return RUN_ALL_TESTS();
}
