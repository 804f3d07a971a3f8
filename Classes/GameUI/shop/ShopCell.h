#pragma once

#include "Framework/SceneOwner.h"
#include "GameUI/shop/ZQShopUIData.h"

// An offer of the store. Its picture shows what the item is or holds; its list binds "action_btn", which buys.
class ShopCell : public SceneOwner<engine::TableCell> {
public:
    static constexpr engine::Size kSize { 610, 220 };

    bool init() override { return loadScene("publish/Common/UI/shangcheng_list.ccbi"); }
    void setShopUIInfo(const ZQShopUIData& offer);
};
