// Fuzz target. Input: a session at the home screen. The server sends replies and pushes in any order and with any
// values. In between, it sends what an advanced account usually gets. There are also pauses and logouts. Messages that
// are added to the protocol are included automatically.

#include "engine/base/log.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/skill.dynamic.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/MixManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/all.h"
#include "standin/servers.h"
#include "tests/fuzz/record_generator.h"
#include "tests/network/client.h"
#include "tests/paths.h"
#include "tests/support/play.h"

#include <google/protobuf/unknown_field_set.h>
#include <set>

using namespace CProto;
using Bytes = std::vector<unsigned char>;

namespace {

constexpr size_t kRoom = 1 << 20;

// Commands for entering and leaving the game aren't used here, because they open connections. They have their own
// tests.
bool isOfLogin(int command)
{
    return command < ZQCMD_CSC_RANKLISTSC::GetCommandID() || command == ZQCMD_SC_ENTER_WAITINGSC::GetCommandID();
}

// Returns an empty frame if the body has become too large.
Bytes frameOf(PackBody& body)
{
    static Bytes room(kRoom);
    constexpr auto kStart = kFrameHeadLength + sizeof(uint32_t);
    stSCHead head { .command = uint16_t(body.CommandID()) };
    unsigned headLength = kRoom / 2, bodyLength = kRoom / 2;
    encode(head, room.data() + kStart, headLength);
    try {
        body.Encode(room.data() + kStart + headLength, bodyLength);
    } catch (const EncodeError&) {
        return {};
    }
    Bytes frame(room.begin(), room.begin() + long(kStart + headLength + bodyLength));
    closeFrame(frame, FrameKey::none, "", kUncounted);
    return frame;
}

template <class Message>
Bytes invent(RecordGenerator& generator)
{
    auto message = std::make_unique<Message>();
    generator(*message);
    return frameOf(*message);
}

constexpr struct {
    int command;
    Bytes (*invent)(RecordGenerator&);
} kMessages[] = {
#define CLIENT(id, name)
#define SERVER(id, name) { id, invent<name##SC> },
#include "network/protocol/commands.def"
};

// Returns the ids in each list of every table. A row's id is its first number.
RecordGenerator::Ids idsOfTables()
{
    using google::protobuf::UnknownField;
    RecordGenerator::Ids all;
#define TABLE(package, message, file, how) file,
    for (auto* name : {
#include "ModelManager/tables.def"
         }) {
        auto stored = engine::Files::readFile(ModelParseUtil::get_app_filePath(name)).value_or("");
        google::protobuf::UnknownFieldSet table;
        table.ParseFromString(ModelParseUtil::decompressData(stored).value_or(stored));
        std::map<int, std::set<uint32_t>> lists;
        for (int i = 0; i < table.field_count(); ++i)
            if (google::protobuf::UnknownFieldSet row; table.field(i).type() == UnknownField::TYPE_LENGTH_DELIMITED
                && row.ParseFromString(table.field(i).length_delimited()) && !row.empty()
                && row.field(0).type() == UnknownField::TYPE_VARINT) {
                auto id = row.field(0).varint();
                // Signed ids are stored as twice their value. Which ids are signed isn't known here, so both numbers
                // are used.
                lists[table.field(i).number()].insert({ uint32_t(id), uint32_t(id / 2) });
            }
        for (auto& [number, ids] : lists)
            all.emplace_back(ids.begin(), ids.end());
    }
    return all;
}

// Calls the managers' functions that are normally called by screens, for example those that sort.
void lookAround(RecordGenerator& generator)
{
    auto* generals = GeneralManager::Instance();
    generals->sort();
    generals->sortSouls(true);
    int general = generals->getGeneralIdBySortIndex_level(int(generator.byte() % 32));
    generals->canGeneralPractise(general);
    generals->isFixFateOpen(general, int(generator.byte() % 8));

    auto* formation = BattleArrayManager::Instance();
    formation->autoArrayGenerals();
    formation->getLianxiejiType(false);
    formation->bBattleArrayEquipGuid();

    auto* bag = InventoryManager::Instance();
    bag->sortItemBySortID();
    bag->sortEquip();
    bag->sortSoldEquips();
    bag->sortSoldItems();
    auto* mix = MixManager::Instance();
    mix->updateSuipianListByTag(int(generator.byte() % 7));
    mix->onAuto();

    auto* skills = SkillManager::Instance();
    skills->sortSkillItems();
    skills->sortSoldSkillItems();
    if (auto* skill = skills->getSortedSkillByIndex(int(generator.byte() % 8))) {
        skills->setSkillUpgradeData({ .skillIndex = skill->index() });
        skills->getMaterialList();
        skills->setSkillUpgradeDataAuto();
        skills->getSelectMatExp();
    }

    auto* pets = PetManager::Instance();
    for (int grid : pets->filterShowList(kPetsByClass)) {
        int pet = pets->getPetGridByGridID(grid)->pet_id;
        pets->getPetProgress(pet);
        pets->canPetEvolution(pet);
    }
    pets->updateSuipianList();
    pets->onAutoSelectUpSrc();
    pets->getSelectMatExp();

    CardCollectManager::Instance()->initCardCollectNum();
}

class Session : public TitleTest {
public:
    Session()
        : TitleTest(64, 96)
    {
        // Random messages can make the game send HTTP requests to random addresses. An unreachable proxy keeps these
        // requests on this machine.
        setenv("all_proxy", "http://127.0.0.1:1", 1);
        Client client(servers().port(), servers().frameKey());
        client.overhear = [this](packs& packet) {
            if (packet.body && !isOfLogin(packet.head.command))
                m_greeting.push_back(frameOf(*packet.body));
        };
        client.logIn();
        engine::Director::get().setDrawing(false);
    }

    void run(std::span<const unsigned char> input)
    {
        RecordGenerator generator(input, m_ids);
        forgetPlayersFiles();
        logOutAndIn();
        if (generator.byte() % 2)
            hearGreeting();
        while (!generator.isSpent()) {
            unsigned choice = generator.byte() << 8;
            choice = (choice | generator.byte()) % (std::size(kMessages) + 8);
            if (choice < std::size(kMessages)) {
                if (auto& message = kMessages[choice]; !isOfLogin(message.command))
                    hear(message.invent(generator));
            } else if (choice -= std::size(kMessages); choice < 4) {
                step(0.301);
            } else if (choice < 6) {
                lookAround(generator);
            } else if (choice < 7) {
                hearGreeting();
            } else {
                logOutAndIn();
            }
        }
        lookAround(generator);
        step(0.301);
        engine::takeFlaws(); // ignores the flaws, because random ids have no pictures
    }

private:
    void TestBody() override { }

    void hear(Bytes frame)
    {
        if (frame.empty())
            return;
        DataPacketCache::Instance()->CreateDpFromStream(frame);
        DataPacketCache::Instance()->HandleRecvDPs();
    }

    void logOutAndIn()
    {
        ZQTipManager::Instance()->CloseDialog();
        DataPacketCache::Instance()->ClearCache();
        game->ClosePopupsAndChangeView(kGameScene, kBareView);
        game->ReleaseData();
        game->InitData();
        game->setInGame(true);
        game->ChangeView(kGameScene, kHomeView);
        step(0);
    }

    void hearGreeting()
    {
        for (auto& frame : m_greeting)
            hear(frame);
    }

    const RecordGenerator::Ids m_ids = idsOfTables();
    std::vector<Bytes> m_greeting;
};

}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static auto* session = new Session;
    session->run({ data, size });
    return 0;
}
