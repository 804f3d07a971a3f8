#pragma once

#include "Extensions/SceneOwner.h"
#include "Framework/ZQView.h"

// A page of help, view 167. Set what it's about, then open it.
class ZQInfoPop : public SceneOwner<ZQView> {
public:
    enum Type { kPets, kBosses };
    static inline int s_type = kPets;

    static ZQInfoPop* create() { return engine::make<ZQInfoPop>(); }
    bool init() override;

private:
    void onBtnClicked();
};
