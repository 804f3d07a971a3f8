// Replaces the fuzzer: runs the target once for every file in the given folders.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <string>

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size);

int main(int count, char** folders)
{
    int inputs = 0;
    for (int i = 1; i < count; ++i) {
        for (const auto& file : std::filesystem::directory_iterator(folders[i])) {
            std::ifstream stream(file.path(), std::ios::binary);
            const std::string input(std::istreambuf_iterator<char>(stream), {});
            // If the target crashes, the last name in the output is that of the file that caused the crash.
            std::cout << file.path().filename() << std::endl;
            LLVMFuzzerTestOneInput(reinterpret_cast<const unsigned char*>(input.data()), input.size());
            ++inputs;
        }
    }
    std::cout << inputs << " inputs\n";
    return inputs ? 0 : 1;
}
