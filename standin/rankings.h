#pragma once

namespace standin {

class Client;

void tellPlaceAmongFriends(Client& client); // in the campaign, after a fight there

}
