#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace CProto {
struct stArtifice;
}

// What the player can melt, as of when the lists were created, and which of it is chosen.
struct MeltingChoice {
    struct Entry {
        int id = 0; // of the general; for souls their place in the table, by which the server knows them
        bool isSoul = false;
        int count = 1;
        std::string name, face;
        int stars = 0; // the general's class
        int rating = 0; // determines the yield
        bool isChosen = false;
    };
    struct Yield {
        int64_t yuanqi = 0, crystal = 0;
    };

    // All souls, and the generals who neither fight nor assist. Those chosen in `before` stay chosen.
    static MeltingChoice ofPlayer(const std::vector<Entry>& before = {});

    std::vector<Entry> chosen() const; // souls first
    Yield yield() const;
    std::string warning() const; // names what is precious among them; empty: nothing is
    std::vector<CProto::stArtifice> request() const;

    std::vector<Entry> souls, generals;
};
