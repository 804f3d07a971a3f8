#pragma once
#include "LoginRecords.h"
#include "SharedRecords.h"

// Messages of the login, in this order: log in with the account, agree on a key, choose a partition, log in at its game
// server.
namespace CProto {

struct ZQCMD_CSC_LOGINCS : Body<110, ZQCMD_CSC_LOGINCS> {
    stLoginInfo login_info;

    void fields(auto& c) { c(login_info); }
};

struct ZQCMD_CSC_LOGINSC : Body<110, ZQCMD_CSC_LOGINSC> {
    uint32_t session_id = 0;
    uint8_t result = 0; // 4: log in at the alternative server; the client follows one such redirect per login
    stQhtml message;
    stEncryptInfo encrypt_info;
    int32_t min_res_version = 0; // clients with older resources have to update first

    void fields(auto& c) { c(session_id, result, message, encrypt_info, min_res_version); }
};

struct GSLogin {
    stLoginInfo login_info;
    stGSLoginInfo gs_login_info;

    void fields(auto& c) { c(login_info, gs_login_info); }
};

struct ZQCMD_CSC_GSLOGINCS : Body<111, ZQCMD_CSC_GSLOGINCS>, GSLogin { };

struct ZQCMD_CSC_GSLOGINSC : Body<111, ZQCMD_CSC_GSLOGINSC> {
    uint32_t session_id = 0;
    uint8_t result = 0;
    stQhtml message;
    stGSLoginRetInfo gs_login_ret;

    void fields(auto& c) { c(session_id, result, message, gs_login_ret); }
};

struct ZQCMD_CSC_GSDISPATCHCS : Body<112, ZQCMD_CSC_GSDISPATCHCS> {
    uint16_t part_id = 0;

    void fields(auto& c) { c(part_id); }
};

struct ZQCMD_CSC_GSDISPATCHSC : Body<112, ZQCMD_CSC_GSDISPATCHSC> {
    uint8_t result = 0;
    stQhtml message;
    stDispatchRetInfo dispatch_info;

    void fields(auto& c) { c(result, message, dispatch_info); }
};

struct ZQCMD_CSC_PUBLICYCS : Body<113, ZQCMD_CSC_PUBLICYCS> {
    Text<1024, uint16_t> client_public; // the client's public value in the key exchange, big-endian

    void fields(auto& c) { c(client_public); }
};

struct ZQCMD_CSC_PUBLICYSC : Body<113, ZQCMD_CSC_PUBLICYSC> {
    stLoginRetInfo login_ret;
    Text<1024, uint16_t> extra_text;

    void fields(auto& c) { c(login_ret, extra_text); }
};

struct ZQCMD_CSC_TOKENREFRESHCS : Body<886, ZQCMD_CSC_TOKENREFRESHCS>, GSLogin { };

struct ZQCMD_CSC_TOKENREFRESHSC : Body<886, ZQCMD_CSC_TOKENREFRESHSC> {
    void fields(auto&) { }
};

}
