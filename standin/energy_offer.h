#pragma once

namespace standin {

class Client;

// Refuses the current request because the player lacks energy. Points out the food in the bag, or offers energy for
// gold.
void refuseForEnergy(Client& client);

}
