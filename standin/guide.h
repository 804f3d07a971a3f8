#pragma once

namespace standin {

class Client;

void followGuide(Client& client); // after each request: moves the guide on if the player has done what it asked for
void correctGuide(Client& client); // pushes the forced guide's progress to a player who has reconnected

}
