/*
 * Builds the whole screen once, in init(), from what YuanManager holds: the fate, the chosen card,
 * the message and the number of stars. Nothing is passed in, so the manager must have the result
 * before the screen is created. The general from generalId() goes on side 0, and the chosen card,
 * a general or a piece of equipment, on side 1. Only the purse is drawn again later. The redo
 * button hands control back to YuanManager and closes the screen.
 */
#include "GameUI/Cultivation/YuanResultView.h"

#include "Base/TextIds.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Placeholders.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/EquipManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

// The quality words for fates start at 2, so slots 0, 1 and 2 use qualities 2, 3 and 4.
std::string fateFrame(int slot, const char* which)
{
    return format(
        "publish/Common/UI/xianyuan/xianyuan_01.plist#fuyuan_pz_%s%s.png", Pictures::qualityWord(slot + 2), which);
}

bool YuanResultView::init()
{
    if (!initCCBRoot("publish/Common/UI/fuyuan_end_layer.ccbi"))
        return false;
    bind({ { "btn_redo", &YuanResultView::onClickRedoBtn }, { "btn_back", &Screen::close, kTouchUp },
        { "closebtn", &Screen::close, kTouchUp } });

    auto* yuan = YuanManager::Instance();
    if (auto* fate = yuan->getFadeInfo(yuan->getFateIndex())) {
        scene()->setSpriteFrame("hua", fateFrame(yuan->getFateIndex(), "_hua"));
        getLabel("label_qualty", StringManager::Format(kTextFateName, fate->name()));
    }
    showGeneral(0, generalId());
    showChosenCard();
    auto* text = fillPlaceholder(*scene(), "node_text", ZQText::Create(yuan->getFateContent(), 400, 24, -1));
    text->setPosition(-100, text->getContentSize().height / 2);
    showStars(yuan->getFateStar());
    showPurse();
    listen({ ZQCMD_CSC_USERINFO_SYN }, [this] { showPurse(); }); // the server may deduct the price after its reply
    playSuccess();
    return true;
}

void YuanResultView::showGeneral(int side, int id)
{
    static constexpr const char* kElementLetters[] = { "w", "l", "f", "t", "s", "h" };
    // The node names count differently: side 0 is "general_01", but "element0" and "dizuo0".
    scene()->setSprite(format("general_0%d", side + 1), GeneralManager::Instance()->getModelFullPath(id));
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(id);
    if (!info)
        return;
    // Elements count from 1, so element 1 picks "w" and element 6 picks "h".
    if (auto* letter = atIndex(kElementLetters, info->element() - 1))
        scene()->setSprite(format("element%d", side), Pictures::card(format("dizuow3_%s", *letter)));
    if (auto pedestal = Pictures::pedestal(info->class_()); !pedestal.empty())
        scene()->setSprite(format("dizuo%d", side), pedestal);
}

void YuanResultView::showChosenCard()
{
    const int card = YuanManager::Instance()->getCardID();
    const bool isGeneral = YuanManager::Instance()->getListType() == kGeneralCard;
    scene()->setChildVisible("dizuo2", isGeneral && GeneralManager::Instance()->getGeneralInfoByID(card));
    if (isGeneral)
        showGeneral(1, card);
    else if (auto* piece = EquipManager::Instance()->getEquipInfo(card))
        scene()->setSprite("general_02", Pictures::equipIcon(piece->iconsmall()));
    // A general stands on the node's position. The negative anchor lifts an equipment icon above
    // that position by 0.81 of its height.
    node("general_02").setScale(isGeneral ? 1.4f : 1);
    node("general_02").setAnchorPoint(isGeneral ? Point { 0.5f, 0 } : Point { 0.53f, -0.81f });
}

void YuanResultView::showStars(int count)
{
    auto& flower = node("hua");
    auto* row = make<Node>();
    for (int i = 0; i < count; ++i)
        if (auto* star = ZQCCBNode::create("publish/Game/UI/layer_pingfen_star.ccbi")) {
            // Centres the row on x = 0 with 100 between stars: 3 stars are at -100, 0 and 100, and
            // a single star is at 0.
            star->setPosition(float(50 * (1 - count) + 100 * i), 0);
            row->addChild(star);
        }
    row->setScale(0.3f);
    row->setPosition(flower.getContentSize().width / 2, 20);
    flower.addChild(row);
    flower.setScale(0.9f);
}

void YuanResultView::onClickRedoBtn()
{
    YuanManager::Instance()->addition();
    close();
}
