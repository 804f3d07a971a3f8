/*
 * Creates a node from each scene file under the bundle, then checks the names in the packer's
 * class list against the registered loaders. Both tests also fail if they find nothing to check.
 */
#include "engine/base/log.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQLoader.h"
#include "tests/paths.h"
#include "tests/support/stage.h"

#include <filesystem>
#include <fstream>
#include <sstream>

using namespace engine;

class BundleTest : public StageTest { };

// If a scene file refers to something that doesn't exist, a flaw is reported, which fails the test.
TEST_F(BundleTest, EverySceneFileLoads)
{
    int count = 0;
    for (auto& entry : std::filesystem::recursive_directory_iterator(bundlePath()))
        if (entry.path().extension() == ".ccbi") {
            EXPECT_TRUE(ZQCCBNode::create(entry.path().lexically_relative(bundlePath()))) << entry.path();
            drainPool();
            ++count;
        }
    EXPECT_GT(count, 60);
}

TEST_F(BundleTest, ThePackerLetsThroughOnlyWhatLoadersKnow)
{
    std::ifstream list(sourcePath("bundle/scene_classes.txt"));
    // A word with a colon selects the loader for the words after it, even on later lines. It stays
    // null if the list can't be read, which the last check notices.
    NodeLoader* loader = nullptr;
    for (std::string line; std::getline(list, line);) {
        // Without a '#', find returns npos and substr keeps the whole line.
        std::istringstream words(line.substr(0, line.find('#')));
        for (std::string word; words >> word;)
            if (word.ends_with(':'))
                ASSERT_TRUE(loader = ZQLoader::loaders().find(word.substr(0, word.size() - 1))) << word;
            else
                EXPECT_TRUE(ZQLoader::loaders().find(word) || loader->typeOf(word)) << word << " in " << line;
    }
    EXPECT_TRUE(loader);
}
