// Rewards, the store, the mystic merchant and recharging.

#include "Model/charge_item_list.pb.h"
#include "Model/store.pb.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/RewardMessages.h"
#include "network/protocol/StoreMessages.h"
#include "standin/client.h"

#include <algorithm>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

List<uint8_t> firstBits(int count)
{
    List<uint8_t> bytes;
    for (; count > 0; count -= 8)
        bytes.push_back(uint8_t((1 << std::min(count, 8)) - 1));
    return bytes;
}

// The old hand has something to claim in every menu; a new player has the first evening's gift.
struct Rewards {
    explicit Rewards(Player& player)
    {
        auto menu = [](int earned, int claimed) { return RewardBits { firstBits(earned), firstBits(claimed) }; };
        sync.present = { 0xff };
        if (player.isOldHand) {
            sync.menus_on = { 0b1111 };
            sync.menus = { menu(0, player.values.level - 3), menu(4, 3), menu(2, 1), menu(7, 6) };
            sync.second_charge = 2;
            sync.purchased = 1;
            sync.monthly_card_days = 12;
        } else {
            sync.menus_on = { 0b1011 };
            sync.menus[int(USER_REWARD_TYPE::loginSeries)] = menu(1, 0);
            sync.second_charge = 1;
            sync.monthly_card_days = -1;
        }
    }

    void tell(Client& client)
    {
        sync.menus[int(USER_REWARD_TYPE::levelUp)].earned = firstBits(client.player().values.level);
        client.push(sync);
    }

    ZQCMD_REWARD_SYNCSC sync;
};

struct StoreLimits {
    explicit StoreLimits(Player& player)
    {
        constexpr uint32_t kFirstVipHamper = 20001;
        for (auto& row : player.world.table<store::storeitemlist>().storeitems()) {
            int limit = int(row.limittotal() ? row.limittotal() : row.limitperday());
            bool bought = player.isOldHand && row.id() == kFirstVipHamper;
            sync.items.push_back({ row.id(), bought ? 0 : limit > 0 ? limit : -1 });
        }
    }

    void tell(Client& client) { client.push(sync); }

    ZQCMD_SC_STORE_ITEMS_SYNCSC sync;
};

struct MysticStock {
    enum Type : int8_t { kThing, kSouls, kSkill, kGeneral };
    enum Money : uint32_t { kSilver = 1, kGold = 2, kCrystal = 4 };

    explicit MysticStock(Player& player)
    {
        auto offer = [this](Type type, uint32_t id, uint32_t count, Money money, uint32_t price) {
            auto place = uint32_t(stock.items.size());
            stock.items.push_back({ 1, 100 + place, type, id, count, money, price, 1, place });
        };
        offer(kThing, 4446001, 10, kSilver, 12'000);
        offer(kThing, 4411001, 5, kSilver, 4'000);
        offer(kThing, 4420050, 2, kCrystal, 120);
        offer(kThing, 1000341, 1, kGold, 480);
        offer(kSouls, 16, 5, kCrystal, 90);
        offer(kSouls, 121, 3, kGold, 150);
        offer(kSkill, 20, 1, kGold, 200);
        offer(kGeneral, 84, 1, kCrystal, 2'400);
        stock.items[1].canbuy = !player.isOldHand;
    }

    void tell(Client& client)
    {
        constexpr int64_t kPace = 2 * 3600;
        stock.refresh_time = uint32_t((client.world.now() / kPace + 1) * kPace);
        client.push(stock);
    }

    ZQCMD_CSC_MYSTIC_ITEMSSC stock;
};

// Everything is on sale; the two dearest products bring twice as much.
void tellProducts(Client& client)
{
    ZQCMD_SC_CHARAGE_ITEM_LISTSC list;
    for (auto& product : client.world.table<charge_item_list::chargeItemRet>().mchargeitemret()) {
        bool doubled = product.price() > 100;
        list.items.push_back({ uint32_t(product.id()), 0, doubled, doubled ? product.buy_num() : 0 });
    }
    client.push(list);
}

// "push 900 style=0 reason=1 values=50,3,3,3,5 content=for_50_energy? ok=101,0 cancel=1,0,0"; "_" stands for a blank.
void tellOfVipLevels(Client& client, const Rules::Values& values)
{
    auto text = [&](const char* name, const char* usual = "") {
        return values.contains(name) ? values.at(name) : usual;
    };
    ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC dialog;
    dialog.style = uint16_t(std::stoi(text("style", "0")));
    dialog.reason = uint16_t(std::stoi(text("reason", "0")));
    dialog.okcommand = text("ok");
    dialog.cancelcommand = text("cancel");
    auto content = text("content");
    std::ranges::replace(content, '_', ' ');
    dialog.content = content;
    std::istringstream numbers(text("values"));
    for (std::string number; std::getline(numbers, number, ',');)
        dialog.values.push_back(std::stoi(number));
    client.push(dialog);
}

void tellGold(Client& client)
{
    constexpr int kGoldBit = 7;
    client.player().tellValues(client, [](int bit) { return bit == kGoldBit; });
}

}

void standin::addTrade(Rules& rules)
{
    rules.onEnter([](Client& client) {
        client.player().state<Rewards>().tell(client);
        client.player().state<StoreLimits>().tell(client);
        client.player().state<MysticStock>().tell(client);
        tellProducts(client);
    });
    rules.answer(ZQCMD_CS_GOLD_REFRESHCS::GetCommandID(), tellGold);
    rules.push(ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC::GetCommandID(), tellOfVipLevels);
}
