// standin_servers BUNDLE SETTINGS: writes a settings page that leads to the servers, says "ready", then takes an order
// a line from its input and answers each with "ok" or with what's wrong. Ends with its input. The line
// "flaws" asks for those since the last time, with tabs between them.

#include "engine/base/log.h"
#include "standin/servers.h"

#include <fstream>
#include <iostream>
#include <unistd.h>

// Of all requests that have come.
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
        std::cerr << "standin_servers BUNDLE SETTINGS\n";
        return 2;
    }
    int output = dup(STDOUT_FILENO);
    dup2(STDERR_FILENO, STDOUT_FILENO); // the log goes there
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
