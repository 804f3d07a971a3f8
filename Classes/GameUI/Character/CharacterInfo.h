#pragma once

#include "Framework/Screen.h"

// The player's profile. The player chooses an avatar by paging through pictures. The visible picture is saved when the
// player taps the close button.
class CharacterInfo : public Screen {
public:
    bool init() override;

    void refresh() override;
    void updateTitleName();

private:
    struct Avatar {
        int id; // the avatar's id, in the same numbering as Character::getAvatarId()
        int generalIndex = -1; // index into the player's generals; -1 for the hero or the heroine
    };

    void showName();
    void showValues();
    void showLeague();
    void showMembership();
    void hideTalk(float);

    void showAvatars();
    void turnTo(int page);
    void showArrows();
    void closeWithAvatar();

    std::vector<Avatar> m_avatars;
    int m_page = 0;
};
