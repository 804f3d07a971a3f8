#pragma once

#include "Base/FileManager.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "network/commands/DataReceiveHandler.h"
#include "tests/managers/device.h"
#include "tests/support/flaws.h"
#include "tests/support/play.h"

class ProfileTest : public PlayTest {
protected:
    ~ProfileTest() override
    {
        forgetPlayersFiles();
        engine::Files::clearPathCache();
    }

    // Saves a table where the game's update would save it. Afterwards, the test must make the table's manager read the
    // table again.
    static void download(const std::string& table, const google::protobuf::MessageLite& rows)
    {
        auto folder = std::filesystem::path(FileManager::Instance()->GetWriteablePath()) / "proto_a_q";
        std::filesystem::create_directories(folder);
        std::ofstream(folder / table, std::ios::binary) << pack(rows.SerializePartialAsString());
        engine::Files::clearPathCache();
    }

    void hear(unsigned command) { dynamic_cast<MDataReceiveHandler*>(game->TopView())->HandelDataReceive(command); }
};
