#pragma once

#include <functional>
#include <string>

// ./bench prints one line per case: our time, a peer's time for the same work in the same run, and the ratio. Each
// subject has one function that adds its cases: write it in a file of this folder and name it in subjects.def.
//
//     void addSpriteCases(Bench& bench)
//     {
//         bench.add("engine.sprites", [] { return compare([] { ours(); }, [] { theirs(); }); });
//     }
struct Measure {
    double ours = 0, peer = 0; // `peer` is 0 if there's none
    const char* unit = "ms";
    std::string remark = {};
};

class Bench {
public:
    // A case runs only if its name contains the filter, so `run` also creates what the case needs.
    void add(const std::string& name, const std::function<Measure()>& run);

    std::string filter;
    int ran = 0;
};

// Milliseconds that the function takes.
double timeOf(const std::function<void()>& function);
double cpuTimeOf(const std::function<void()>& function); // processor time, without that of other programs

// Medians of alternating runs, so that other load on the machine affects both alike. The first run of each is a
// warm-up.
Measure compare(const std::function<void()>& ours, const std::function<void()>& peer, int runs = 15);
Measure median(const std::function<void()>& ours, int runs = 15); // without a peer
// The same for functions that time a part of their work themselves.
Measure compareTimes(const std::function<double()>& ours, const std::function<double()>& peer, int runs = 15);
