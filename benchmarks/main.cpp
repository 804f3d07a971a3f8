/*
 * Runs the benchmarks and prints a line for each, with a peer's result and the ratio where there
 * is one. The list of subjects is included twice: first to declare the functions, then to call
 * them. Their cases go to `Bench::add`, which runs a case at once instead of storing it, so the
 * filter and the report must be ready before the second inclusion.
 */
#include "benchmarks/bench.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <exception>
#include <unistd.h>
#include <vector>

#define SUBJECT(function) void function(Bench& bench);
#include "benchmarks/subjects.def"
#undef SUBJECT

namespace {

FILE* report; // the program's own output; stdout is discarded, because the game writes its log there

// Reorders the values, which must not be empty. Of an even number it takes the upper middle: of
// 60, the 31st smallest.
double middle(std::vector<double>& values)
{
    std::ranges::nth_element(values, values.begin() + long(values.size()) / 2);
    return values[values.size() / 2];
}

}

void Bench::add(const std::string& name, const std::function<Measure()>& run)
{
    if (name.find(filter) == name.npos)
        return;
    ++ran;
    auto [ours, peer, unit, remark] = run();
    std::fprintf(report, "%-28s %10.2f %s", name.c_str(), ours, unit);
    if (peer > 0)
        std::fprintf(report, " %10.2f %s %8.2f", peer, unit, ours / peer);
    std::fprintf(report, "  %s\n", remark.c_str());
    std::fflush(report);
}

double timeOf(const std::function<void()>& function)
{
    auto start = std::chrono::steady_clock::now();
    function();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Counts the processor time of the whole process, so time spent waiting is left out.
double cpuTimeOf(const std::function<void()>& function)
{
    auto start = std::clock();
    function();
    return 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC;
}

Measure compare(const std::function<void()>& ours, const std::function<void()>& peer, int runs)
{
    return compareTimes([&] { return timeOf(ours); }, [&] { return timeOf(peer); }, runs);
}

Measure compareTimes(const std::function<double()>& ours, const std::function<double()>& peer, int runs)
{
    std::vector<double> ourTimes, peerTimes;
    // Makes one round more than `runs` and drops the first, which may include one-time work such
    // as loading. Taking turns spreads slow changes of the machine's speed over both sides.
    for (int i = 0; i <= runs; ++i) {
        double our = ours(), their = peer();
        if (i == 0)
            continue;
        ourTimes.push_back(our);
        peerTimes.push_back(their);
    }
    return { middle(ourTimes), middle(peerTimes) };
}

Measure median(const std::function<void()>& ours, int runs)
{
    return { compare(
        ours, [] {}, runs)
                 .ours };
}

int main(int count, char** arguments)
{
    Bench bench;
    if (count > 1)
        bench.filter = arguments[1];
    // The copy must be made before `freopen` closes the original stdout.
    report = fdopen(dup(STDOUT_FILENO), "w");
    std::fprintf(report, "%-28s %13s %13s %8s\n", "name", "ours", "peer", "ratio");
    if (!std::freopen("/dev/null", "w", stdout))
        return 1;
    try {
#define SUBJECT(function) function(bench);
#include "benchmarks/subjects.def"
#undef SUBJECT
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
    if (!bench.ran)
        std::fprintf(stderr, "No case matches \"%s\".\n", bench.filter.c_str());
    return bench.ran ? 0 : 1;
}
