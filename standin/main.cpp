// standin_servers BUNDLE SETTINGS: runs the servers, and writes a settings file with their addresses. Prints "ready",
// then reads one test command per line, and answers each with "ok" or an error message. Stops at the end of the input.
// The line "flaws" prints the flaws that were found since the previous such line, separated by tabs.

#include "engine/base/log.h"
#include "standin/servers.h"

#include <fstream>
#include <iostream>
#include <unistd.h>

// Returns all flaws so far. The empty order makes the servers handle the requests that have already arrived, which may
// cause more flaws.
static std::string takeFlaws(standin::Servers& servers)
{
    servers.order("");
    std::string flaws;
    for (auto& flaw : engine::takeFlaws())
        flaws += (flaws.empty() ? "" : "\t") + flaw;
    return flaws;
}

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "usage: standin_servers BUNDLE SETTINGS\n";
        return 2;
    }
    int output = dup(STDOUT_FILENO);
    dup2(STDERR_FILENO, STDOUT_FILENO); // moves the log to standard error; only say() writes to standard output
    auto say = [output](const std::string& line) { return write(output, (line + '\n').data(), line.size() + 1) > 0; };
    try {
        standin::Servers servers(arguments[1]);
        std::ofstream(arguments[2]) << servers.settings();
        say("ready");
        for (std::string order; std::getline(std::cin, order);) {
            auto problem = order == "flaws" ? takeFlaws(servers) : servers.order(order);
            say(problem.empty() ? "ok" : problem);
        }
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << '\n';
        return 1;
    }
    return 0;
}
