// Stands in for the managers of the player's state, which come with sources of their own: then this file goes.

#include "Model/button.pb.h"
#include "Model/guide.pb.h"
#include "Model/user.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginServer.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/LoginRecords.h"

// Keeps one object per manager, made at the first call of Instance and shared by all callers.
// Nothing is read from or written to local storage: those calls return 0 at once, and releasing
// data changes nothing.
GuideManager::GuideManager() = default;
GuideManager::~GuideManager() = default;
GuideManager* GuideManager::Instance()
{
    // Lives until the program exits. Callers get a plain pointer to it and must not delete it.
    static GuideManager manager;
    return &manager;
}
bool GuideManager::IsCloseEnable() const
{
    return true;
}
void GuideManager::removeGuideLayer() { }
int GuideManager::readLocalData()
{
    // Nothing is loaded, so the fields keep the values they had before the call.
    return 0;
}
void GuideManager::ReleaseData() { }

ButtonManager::ButtonManager() = default;
ButtonManager::~ButtonManager() = default;
ButtonManager* ButtonManager::Instance()
{
    static ButtonManager manager;
    return &manager;
}
void ButtonManager::onClickBtn(int) { }
int ButtonManager::readLocalData()
{
    return 0;
}
void ButtonManager::ReleaseData() { }

Character* Character::Instance()
{
    static Character character;
    return &character;
}
int Character::saveLocalData()
{
    return 0;
}
int Character::readLocalData()
{
    return 0;
}
void Character::ReleaseData() { }

LoginServer::LoginServer() = default;
LoginServer::~LoginServer() = default;
LoginServer* LoginServer::Instance()
{
    static LoginServer list;
    return &list;
}
const CProto::stConnectInfo* LoginServer::getGameServerByIndex(unsigned)
{
    // The answer is null for every index, so a caller has to check it before use.
    return nullptr;
}

UserManager::UserManager() = default;
UserManager::~UserManager() = default;
UserManager* UserManager::Instance()
{
    static UserManager manager;
    return &manager;
}
int UserManager::saveLocalData()
{
    return 0;
}
int UserManager::readLocalData()
{
    return 0;
}
// Since nothing is cleared, values set earlier, such as the session that LoginManager stores,
// survive this call.
void UserManager::ReleaseData() { }
