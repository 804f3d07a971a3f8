#pragma once

namespace standin {

class Client;

// Refuses the current request for lack of energy, and points out the food in the bag, or offers energy for gold.
void refuseForEnergy(Client& client);

}
