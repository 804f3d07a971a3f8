/*
 * Puts nodes on the home screen of a running game and answers questions about scene files. The
 * questions name a member and use it at once, so it has to exist in the file.
 */
#pragma once

#include "engine/draw/sprite.h"
#include "engine/text/label.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "tests/support/play.h"

// The home screen of the development server's advanced account, on which tests can show nodes.
class SharedTest : public PlayTest {
protected:
    template <class T>
    T* staged(T* node)
    {
        node->setPosition(320, 480);
        game->GetViewByID(kHomeView)->addChild(node, 1000);
        step();
        return node;
    }

    static bool isSeen(const ZQCCBNode& file, const char* member) { return file.member(member)->hasVisibleParents(); }
    static std::string text(const ZQCCBNode& file, const char* label)
    {
        return file.member<engine::Label>(label)->getString();
    }
    static bool showsPicture(const ZQCCBNode& file, const char* sprite, const std::string& path)
    {
        auto *own = file.member<engine::Sprite>(sprite),
             *other = engine::Sprite::createWithFrame(engine::FrameCache::find(path));
        // Pictures of one sheet share a texture, so the rectangle has to match as well. A path
        // that yields no sprite counts as not shown.
        return other && own->getTexture() == other->getTexture() && own->getTextureRect() == other->getTextureRect();
    }
};

constexpr int kAster = 125, kPole = 1000050, kPolePiece = 4420050, kTicket = 4445005;
