#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace CProto {
struct stArtifice;
}

// A snapshot of the souls and generals that the player can melt, and which of them are selected.
struct MeltingChoice {
    struct Entry {
        int id = 0; // a general's id; for souls their index in the table, which the server uses as their id
        bool isSoul = false;
        int count = 1;
        std::string name, face;
        int stars = 0; // the general's quality, 1 to 5
        int rating = 0; // decides how much yuanqi and crystal melting gives
        bool isChosen = false;
    };
    struct Yield {
        int64_t yuanqi = 0, crystal = 0;
    };

    // Lists all souls, and the generals who aren't in the formation. What was selected in `before` stays selected.
    static MeltingChoice ofPlayer(const std::vector<Entry>& before = {});

    std::vector<Entry> chosen() const; // the selected entries, souls first
    Yield yield() const;
    std::string warning() const; // names the precious things in the selection; empty if there are none
    std::vector<CProto::stArtifice> request() const;

    std::vector<Entry> souls, generals;
};
