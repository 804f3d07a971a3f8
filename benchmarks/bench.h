#pragma once

#include <functional>
#include <string>

// ./bench prints one line a case: what ours takes, what a peer takes for the same work in the same run, and the ratio.
// Cases come from one function a subject: write it in a file of this folder and name it in subjects.def.
//
//     void addSpriteCases(Bench& bench)
//     {
//         bench.add("engine.sprites", [] { return compare([] { ours(); }, [] { theirs(); }); });
//     }
struct Measure {
    double ours = 0, peer = 0; // no peer: 0
    const char* unit = "ms";
    std::string remark = {};
};

class Bench {
public:
    // A case runs only when its name contains the filter, so what it needs is made inside of it.
    void add(const std::string& name, const std::function<Measure()>& run);

    std::string filter;
    int ran = 0;
};

// Milliseconds that the function takes.
double timeOf(const std::function<void()>& function);
double cpuTimeOf(const std::function<void()>& function); // without the time that other programs have the processor

// Medians of alternating runs: what else the machine does hits both. The first run of each only warms up.
Measure compare(const std::function<void()>& ours, const std::function<void()>& peer, int runs = 15);
Measure median(const std::function<void()>& ours, int runs = 15); // without a peer
// The same for functions that time a part of their work themselves.
Measure compareTimes(const std::function<double()>& ours, const std::function<double()>& peer, int runs = 15);
