#pragma once

#include "network/protocol/ServerCommand.h"

class DataPacket;

// After some requests, the server sends the changed values in a push of its own, which may come later than the reply.
// Until then the client doesn't know what the same request would cost next, so its button must be disabled. The reply's
// handler names the push to wait for:
//
//     if (reply.result == 0)
//         expectPush(ZQCMD_SC_PET_LIST);
//
// and the screen's `refresh` checks whether the push is still missing:
//
//     scene()->setBtnEnable("do_evolution", !isPushPending(ZQCMD_SC_PET_LIST));
//
// If a reply doesn't say whether the request succeeded, call `expectPush` when sending the request. If the server then
// sends a tip or a dialog right before or after the reply, it has refused the request, and the wait ends.
//
// The wait also ends after ten seconds. If the push came before the reply, there's no wait. All open screens are
// refreshed when a wait begins and when it ends, unless the push directly follows the reply.
void expectPush(ServerCommand push);
bool isPushPending(ServerCommand push);

// For the code that handles the connection
void onRequestSent(); // called when a request is made
void onPushReceived(DataPacket& packet); // called for each packet, before its handler
void showPendingPushes(); // called once per tick, after all received packets were handled
