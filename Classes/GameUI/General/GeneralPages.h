#pragma once

#include "ModelManager/generals/GeneralChoices.h"

class ZQCCBNode;
namespace general {
class generaldata;
class generalinfo;
}

// Fills the scene files of the four pages about a general. Don't keep an instance, because it refers to records that
// are valid only until the next reply.
class GeneralPages {
public:
    GeneralPages(const general::generalinfo& info, generalDetailType type, const TGeneralDetailShowData& showData);

    void showAttributes(ZQCCBNode& page) const; // the general's card becomes the first child of "generalImgNode"
    void showFates(ZQCCBNode& page) const;
    void showPractice(ZQCCBNode& page) const;
    void showIntroduction(ZQCCBNode& page) const;
    void showSoulCost(ZQCCBNode& page) const; // must be called for every page, since all of them show the cost

private:
    TGeneralDetailShowData values() const;
    void showIdentity(ZQCCBNode& page) const;
    void showLevel(ZQCCBNode& page, int level) const;
    void showAddedFate(ZQCCBNode& page) const;
    void showFigure(ZQCCBNode& page) const;

    const general::generalinfo& m_info;
    const TGeneralDetailShowData& m_showData;
    const int m_id;
    const bool m_isSoul;
    const general::generaldata* m_own; // null unless the general on display belongs to the player
};
