#pragma once

namespace standin {

class Client;

// Runs after each request: moves the guide on if the player has done what it asked for.
void followGuide(Client& client);
void correctGuide(Client& client); // pushes the forced guide's progress after a reconnect

}
