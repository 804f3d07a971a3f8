#pragma once

#include "engine/ui/table_view.h"

#include <array>

class ZQCCBNode;
namespace CProto {
struct stPartInfo;
}

// A row of the server list: two servers side by side.
class LoginServerCell : public engine::TableCell {
public:
    static constexpr engine::Size kSize { 600, 85 };

    static LoginServerCell* create() { return engine::make<LoginServerCell>(); }
    bool init() override;

    using Pair = std::array<const CProto::stPartInfo*, 2>; // null: an empty half
    void show(const Pair& partitions);

private:
    void choose(int half);

    std::array<ZQCCBNode*, 2> m_halves {}; // children, or null
    std::array<int, 2> m_partitions { -1, -1 }; // ids
};
