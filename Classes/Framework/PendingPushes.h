#pragma once

#include "network/protocol/ServerCommand.h"

class DataPacket;

// The server may send what a request has changed some time after its reply. Until then it's unknown what the same
// request would cost next, so its button is off. The reply's handler names the message to wait for:
//
//     if (reply.result == 0)
//         expectPush(ZQCMD_SC_PET_LIST);
//
// and the screen's `refresh` asks whether it's still due:
//
//     scene()->setBtnEnable("do_evolution", !isPushPending(ZQCMD_SC_PET_LIST));
//
// If a reply doesn't say whether the request succeeded, call `expectPush` when sending the request. A tip or a dialog
// right before or after the reply then means that the server has refused, and ends the wait.
//
// A push that comes between the request and its reply counts, too. After ten seconds the wait ends without it. All
// open screens are refreshed when the wait begins, unless the push directly follows the reply, and when it ends.
void expectPush(ServerCommand push);
bool isPushPending(ServerCommand push);

// For the code that makes the connection
void expectNothingYet(); // called when a request is made
void pushArrived(DataPacket& packet); // called for each packet, before its handler
void showPendingPushes(); // once a tick, after all received packets were handled
