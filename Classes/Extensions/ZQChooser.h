#pragma once

#include "engine/draw/sprite.h"
#include "Extensions/ZQPlistManager.h"

#include <optional>

// The row of dots under a pager. The dots don't follow the pager, so the screen has to call setSelectIndex.
class ZQChooser : public engine::Node {
public:
    static ZQChooser* create(int count, const std::string& sheet, const std::string& selected = "btn_other_yes.png",
        const std::string& unselected = "btn_other_no.png");
    using Node::init;
    virtual bool init(int count, const std::string& sheet, const std::string& selected, const std::string& unselected);

    void setCount(int count); // also clears the selection
    void setSelectIndex(int index); // -1 selects none
    int selectIndex() const { return m_selected; }
    void setSpriteTexture(int index, const std::string& frameName);

private:
    std::optional<LoadedSheets> m_sheet;
    std::string m_selectedFrame, m_unselectedFrame;
    std::vector<engine::Sprite*> m_dots;
    int m_selected = -1;
};
