#pragma once

namespace standin {

class Client;

void followGuide(Client& client); // a request is answered: maybe it was what the guide had asked for
void correctGuide(Client& client); // where the forced guide stands, for a player who has come back

}
