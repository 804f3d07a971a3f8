#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <cstdint>
#include <span>
#include <string>

// The small interfaces through which screens hear of data, stories and their cells. None of them owns anybody.

// Hears of every reply and push of the server, once its manager has taken it. 1: that was for me.
class MDataReceiveHandler : public engine::Delegate {
public:
    virtual int HandelDataReceive(unsigned commandId) = 0;
};

// Screens that show how the server has answered what was done there: the wards, the refining of generals, the forge.
class ResultView : public engine::Delegate {
public:
    virtual void updateResult(int result) = 0; // 0: it worked
};

// Where new players make their character.
class CharacterView : public engine::Delegate {
public:
    virtual void onNotifyMsgErr() = 0; // the server refused this one
};

// The server's dialog about what a higher VIP level is worth. What the numbers are depends on its style.
class VipDialogView : public engine::Delegate {
public:
    virtual bool init(int style, int reason, const std::string& okCommand, const std::string& cancelCommand,
        std::span<const int32_t> numbers, const std::string& content) = 0;
};

namespace engine {
class Texture;
}
// Waits for the head pictures that players have on the publisher's platform. Not downloaded: a stand-in.
class MHeadmanger : public engine::Delegate {
public:
    virtual void handleHeadLoaded(const std::string& openId, engine::Texture* texture, bool downloaded) = 0;
};

enum STORY_COMPLETE_TYPE : int;
class IStoryListener : public engine::Delegate {
public:
    virtual void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) = 0;
};

namespace CProto {
struct stPartInfo;
enum class USER_REWARD_TYPE : uint16_t;
}
class LoginManagerDelegate : public engine::Delegate {
public:
    virtual void onServerList(const CProto::stPartInfo* servers, int count) = 0;
};

class ResDelegate : public engine::Delegate {
public:
    virtual void onProgress(int percent) = 0;
};

class YunyouObserver : public engine::Delegate {
public:
    virtual void onStageModified() = 0;
};

// Shops and rewards
class ShopDelegate : public engine::Delegate {
public:
    virtual void onBuyResult(int result) = 0;
};
class MysticShopDelegate : public engine::Delegate {
public:
    virtual void onMysticRefresh() = 0;
    virtual void onMysticBuyResult(int result) = 0;
};
class PurchaseDelegate : public engine::Delegate {
public:
    virtual void onPurchaseResult() = 0;
};
class GiftDelegate : public engine::Delegate {
public:
    virtual void onFetchResult(int8_t result) = 0;
};

// Cells and parts of a screen that report a press
class PveMapViewDelegate : public engine::Delegate {
public:
    virtual void onStageBtn(int stage) = 0;
    virtual void onStageGiftBtn(int stage) = 0;
};
class SectionPageCellDelegate : public engine::Delegate {
public:
    virtual void onSectionBtn(int section) = 0;
};
class VisitPageCellDelegate : public engine::Delegate {
public:
    virtual void onVisitBtn(int index) = 0;
};
class ForgingPageCellDelegate : public engine::Delegate {
public:
    virtual void onForgingBtn(int index, engine::Point place) = 0;
};
class WardsCellDelegate : public engine::Delegate {
public:
    virtual void onWardsBtn(int index) = 0;
};
class ZQArtificeUIData;
class ArtificeCellDelegate : public engine::Delegate {
public:
    virtual void onArtificeBtn(ZQArtificeUIData* row) = 0;
};
class ShopCellDelegate : public engine::Delegate {
public:
    virtual void onShopBtn(int index, int button) = 0;
};
class MysticCellDelegate : public engine::Delegate {
public:
    virtual void onMysticBtn(int index) = 0;
};
class GiftEventCellDelegate : public engine::Delegate {
public:
    virtual void onEventBtn(CProto::USER_REWARD_TYPE type, int index) = 0;
};
