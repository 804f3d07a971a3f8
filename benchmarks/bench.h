#pragma once

// The benchmarks. ./bench prints one line per case: the time of our code, the time that a peer needs for the same work
// in the same run, and the ratio. A peer is another program or library, or our own code with less to do.
//
// Related cases are added by one function. To write such a function, put it into a new file in this folder, and add its
// name to subjects.def:
//
//     void addSpriteCases(Bench& bench)
//     {
//         bench.add("engine.sprites", [] { return compare([] { ours(); }, [] { theirs(); }); });
//     }

#include <functional>
#include <string>

struct Measure {
    double ours = 0, peer = 0; // `peer` is 0 if there's nothing to compare with
    const char* unit = "ms";
    std::string remark = {};
};

class Bench {
public:
    // Adds a case. `run` prepares the case and measures it. `run` is only called if the case's name contains `filter`.
    void add(const std::string& name, const std::function<Measure()>& run);

    std::string filter;
    int ran = 0;
};

// Returns the milliseconds that the function takes.
double timeOf(const std::function<void()>& function);
double cpuTimeOf(const std::function<void()>& function); // only this program's processor time

// Run both functions in turns, so that other load on the machine affects both alike, and return the medians. The first
// run of each is a warm-up and doesn't count.
Measure compare(const std::function<void()>& ours, const std::function<void()>& peer, int runs = 15);
Measure median(const std::function<void()>& ours, int runs = 15); // measures `ours` only
// Like `compare`, but the functions measure the time themselves and return it. So they can leave out the time for their
// preparations.
Measure compareTimes(const std::function<double()>& ours, const std::function<double()>& peer, int runs = 15);
