#pragma once

#include "Framework/Screen.h"

// The player's character as it is when the popup opens; only name and title are updated. The picture that the pager
// shows becomes the avatar when the player taps the close button.
class CharacterInfo : public Screen {
public:
    bool init() override;

    void refresh() override;
    void updateTitleName();

private:
    struct Avatar {
        int id; // as the Character has it
        int generalIndex = -1; // of the player's generals; -1: the hero or the heroine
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
