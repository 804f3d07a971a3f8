#pragma once

namespace standin {

class Client;

// Refuses the request in hand for want of energy, and names the food in the bag, or offers some for gold.
void refuseForEnergy(Client& client);

}
