/*
 * Shows text in a tip of the ZQTipManager, after asking the current tip box, if there is one, to
 * go.
 */
#include "GameUI/common/Explanation.h"

#include "Base/ZQStringTool.h"
#include "Framework/ZQTipBox.h"
#include "Framework/ZQTipManager.h"

void explain(const std::string& text, engine::Point place)
{
    closeExplanation();
    ZQTipManager::Instance()->ShowTipAdapt(ZQStringTool::Replace(text, "\\n", "\n"), place, false, { 0.5f, 0.5f });
}

std::function<void()> explanation(int textId, engine::Point place)
{
    // Captures by value, and looks the text up at each call.
    return [=] { explain(StringManager::GetString(textId), place); };
}

void closeExplanation()
{
    if (auto* box = ZQTipManager::Instance()->getTipBox())
        box->checkAutoRemove();
}
