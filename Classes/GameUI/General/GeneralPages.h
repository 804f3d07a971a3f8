#pragma once

#include "ModelManager/generals/GeneralChoices.h"

class ZQCCBNode;
namespace general {
class generaldata;
class generalinfo;
}

// Fills the scene files of the four pages of a general's detail. Create one for each use: the records that it reads are
// valid only until the next reply.
class GeneralPages {
public:
    GeneralPages(const general::generalinfo& info, generalDetailType type, const TGeneralDetailShowData& showData);

    void showAttributes(ZQCCBNode& page) const; // its card is the first child of "generalImgNode"
    void showFates(ZQCCBNode& page) const;
    void showPractice(ZQCCBNode& page) const;
    void showIntroduction(ZQCCBNode& page) const;
    void showSoulCost(ZQCCBNode& page) const; // called for every page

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
    const general::generaldata* m_own; // null unless it's the player's own that is shown
};
