#pragma once

namespace title {
class titleinfo;
}

namespace standin {

class Player;

const title::titleinfo* wornTitle(Player& player); // null: none

}
