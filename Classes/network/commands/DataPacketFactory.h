#pragma once

#include <cstdint>
#include <span>
#include <string>

struct _stPetUpSrc;
struct _stEquipSource;
namespace CProto {
enum class E_HDX_REWARD_TYPE : uint8_t;
enum class E_HDX_TYPE : uint8_t;
enum class eFriendOperation : uint16_t;
enum class eIspireType : uint16_t;
enum class eLeagueApplyOptType : uint16_t;
enum class eLeagueMemberOptType : uint16_t;
enum class eLeagueStoreType : uint16_t;
enum class eVictimType : uint16_t;
enum class JtjbTurnOverTypeConst : uint16_t;
enum class RankKind : uint16_t;
enum class RankScope : uint16_t;
enum class USER_REWARD_TYPE : uint16_t;
struct stArtifice;
struct stMysticStoreItem;
struct stStoreBuyItem;
}

// The requests that the player's doing leads to. Each method builds one and sends it; its answer comes to whoever takes
// that command (Replies.h), and then to the screens.
//
// They're rows of tables, one file a subject, which requests.def names; Request.h says how to write one.
class DataPacketFactory {
public:
    static DataPacketFactory* Instance()
    {
        static DataPacketFactory factory;
        return &factory;
    }

#define ASK(sender, command, arguments, ...) void sender arguments;
#define TELL(sender, command, arguments, ...) void sender arguments;
#define SEND(sender, arguments) void sender arguments;
#include "network/commands/requests.def"
#undef ASK
#undef TELL
#undef SEND
};
