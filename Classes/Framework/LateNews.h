#pragma once

#include "network/protocol/ServerCommand.h"

class DataPacket;

// A server may tell what a deed has changed some time after its answer. Until then nobody knows what the same deed
// would cost next, so its button is off. Whoever takes the answer names the message that will tell:
//
//     if (reply.result == 0)
//         awaitNews(ZQCMD_SC_PET_LIST);
//
// and the screen's `refresh` goes by it:
//
//     scene()->setBtnEnable("do_evolution", !areNewsAwaited(ZQCMD_SC_PET_LIST));
//
// A request whose answer says neither yes nor no awaits them as soon as it's sent. It was refused if a tip or a dialog
// comes right before or behind the answer, and nothing is awaited any more.
//
// What came since the request counts, also before the answer. After ten seconds the server has nothing to tell. All
// open screens are refreshed when the wait begins, unless the news came right behind the answer, and when it ends.
void awaitNews(ServerCommand news);
bool areNewsAwaited(ServerCommand news);

// For whoever makes the connection
void expectNothingYet(); // a request is on its way
void newsCame(DataPacket& packet); // before anybody takes them
void showLateNews(); // once a tick, when all that has arrived was taken
