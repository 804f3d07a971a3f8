#pragma once

#include "Framework/SceneOwner.h"
#include "GameUI/shop/ZQShopUIData.h"

// An offer of the store. A tap on the picture shows the item or its contents. The list that contains this cell binds
// the button "action_btn", which buys the item.
class ShopCell : public SceneOwner<engine::TableCell> {
public:
    static constexpr engine::Size kSize { 610, 220 };

    bool init() override { return loadScene("publish/Common/UI/shangcheng_list.ccbi"); }
    void setShopUIInfo(const ZQShopUIData& offer);
};
