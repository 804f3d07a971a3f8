#pragma once

#include "network/protocol/ServerCommand.h"

class DataPacket;

// The server may send what a request has changed some time after its reply. Until then it's unknown what the same
// request would cost next, so its button is off. The reply's handler names the message to wait for:
//
//     if (reply.result == 0)
//         awaitNews(ZQCMD_SC_PET_LIST);
//
// and the screen's `refresh` asks whether it's still due:
//
//     scene()->setBtnEnable("do_evolution", !areNewsAwaited(ZQCMD_SC_PET_LIST));
//
// If a reply doesn't say whether the request succeeded, call `awaitNews` when sending the request. A tip or a dialog
// right before or after the reply then means that the server has refused, and ends the wait.
//
// News that comes between the request and its reply counts, too. After ten seconds the wait ends without it. All open
// screens are refreshed when the wait begins, unless the news directly follows the reply, and when it ends.
void awaitNews(ServerCommand news);
bool areNewsAwaited(ServerCommand news);

// For the code that makes the connection
void expectNothingYet(); // called when a request is made
void newsCame(DataPacket& packet); // called for each packet, before its handler
void showLateNews(); // once a tick, after all received packets were handled
