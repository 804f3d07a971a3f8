/*
 * Supplies proposed names from the UserManager and checks a chosen name by format, by length in
 * characters and by size in bytes.
 */
#include "GameUI/Login/PlayerName.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/UserManager.h"

namespace {
constexpr int kLongestName = 6; // in characters
constexpr size_t kNameBytes = 32; // the longest name that the server accepts, in bytes
}

std::string proposeName(int sex)
{
    auto* user = UserManager::Instance();
    auto name = user->getRandName(sex);
    if (name.empty())
        user->sendRandNameRequest(sex);
    return name;
}

bool isFitName(std::string_view name)
{
    // A name that fails the format check counts as length 0, which selects the tip "not allowed"
    // below instead of "too long".
    int length = ZQStringTool::CheckStrFormat(name) ? ZQStringTool::GetStrLen(name) : 0;
    bool fits = length > 0 && length <= kLongestName && name.size() <= kNameBytes;
    if (!fits)
        ZQTipManager::Instance()->ShowCenterTip(length > 0 ? kTextNameTooLong : kTextNameNotAllowed, 3);
    return fits;
}
