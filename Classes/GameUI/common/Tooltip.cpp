/*
 * Shows explanations in the tip manager's bubble, closing an open one before the next appears.
 */
#include "GameUI/common/Tooltip.h"

#include "Base/ZQStringTool.h"
#include "Framework/ZQTipBox.h"
#include "Framework/ZQTipManager.h"

void showTooltip(const std::string& text, engine::Point place)
{
    closeTooltip();
    // The texts write a line break as a backslash and an n, which become a real one here.
    ZQTipManager::Instance()->ShowTipAdapt(ZQStringTool::Replace(text, "\\n", "\n"), place, false, { 0.5f, 0.5f });
}

std::function<void()> tooltip(int textId, engine::Point place)
{
    // The text is looked up when the bubble opens, not when the button is bound.
    return [=] { showTooltip(StringManager::GetString(textId), place); };
}

void closeTooltip()
{
    if (auto* box = ZQTipManager::Instance()->getTipBox())
        box->checkAutoRemove();
}
