// Every test program starts here.

#include "tests/support/flaws.h"

#include <gtest/gtest.h>

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    failTestsOnFlaws();
    return RUN_ALL_TESTS();
}
