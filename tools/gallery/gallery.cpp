/*
 * Runs an application whose only scene has a row of tabs and shows one page at a time. The list in
 * pages.def is included twice: first to declare the functions that create the pages, then to build
 * a table of titles and functions. A tab's tag is its index in that table. Touching a tab removes
 * the current page and creates the chosen one anew. Helpers for the pages follow at the end: one
 * finds the gallery's images, the others load a scene and keep its nodes by name.
 */
#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/draw/sprite.h"
#include "engine/file/files.h"
#include "engine/ui/button.h"
#include "tools/gallery/page.h"

#include <algorithm>

using namespace engine;

#define PAGE(title, function) Page* function();
#include "tools/gallery/pages.def"
#undef PAGE

namespace {

constexpr struct {
    const char* title;
    Page* (*create)();
} kPages[] = {
#define PAGE(title, function) { title, function },
#include "tools/gallery/pages.def"
#undef PAGE
};

// The whole gallery: the tabs and the selected page.
class Gallery : public Layer {
public:
    static Gallery* create() { return make<Gallery>(); }

    bool init() override
    {
        if (!Layer::init())
            return false;
        // The background is optional: without the image, the tabs and pages still appear.
        if (auto* sky = Sprite::create("publish/gallery/night.png")) {
            sky->setPosition(320, 480);
            addChild(sky);
        }
        // The tabs share 620 units. Four tabs get 155 each and a font size of 24; eight get 77.5
        // each and a font size of 15.5.
        float width = 620.0f / std::size(kPages);
        for (int i = 0; i < int(std::size(kPages)); ++i) {
            auto* tab = Button::create(kPages[i].title, "", std::min(24.f, width / 5));
            tab->setName(kPages[i].title); // the steps of walks find it by this name
            tab->setTag(i);
            for (auto [state, frame] : { std::pair { kNormal, "tab.png" }, { kHighlighted, "tab_on.png" } })
                tab->setBackgroundFrame(galleryFrame(frame), state);
            tab->setTitleColor({ 0x5a, 0x2c, 0x10 }, kHighlighted);
            tab->setPreferredSize({ width - 8, 54 });
            tab->setPosition(10 + width * (float(i) + 0.5f), 922);
            tab->addTarget(Callback(this, &Gallery::onTab), kTouchUpInside);
            addChild(tab, 1);
            m_tabs.push_back(tab);
        }
        show(0);
        return true;
    }

private:
    void onTab(Object* sender, int) { show(as<Node>(sender)->getTag()); }

    void show(int index)
    {
        if (m_page)
            m_page->removeFromParent();
        // A function may return null. Then no page is shown, but the tab is still highlighted.
        m_page = kPages[index].create();
        if (m_page)
            addChild(m_page);
        for (auto* tab : m_tabs)
            tab->setHighlighted(tab->getTag() == index);
    }

    std::vector<Button*> m_tabs;
    // The node tree holds the page; this reference only lets `show` find and remove it.
    WeakRef<Page> m_page;
};

class GalleryApplication : public Application {
public:
    bool onLaunch() override
    {
        auto& director = Director::get();
        // The fixed positions in the gallery assume this size; (320, 480) is its centre.
        director.setDesignSize(640, 960, Fit::ShowAll);
        auto* scene = Scene::create();
        scene->addChild(Gallery::create());
        director.runScene(scene);
        return true;
    }
    void onEnterBackground() override { Settings::flush(); }
    void onEnterForeground() override { }
};

}

Application* engine::createApplication()
{
    return new GalleryApplication;
}

SpriteFrame* galleryFrame(const std::string& name)
{
    // The part before # is the sheet and the part after it is the frame, as in
    // gallery.plist#plate.png.
    return FrameCache::find("publish/gallery/gallery.plist#" + name);
}

// Returns false if the scene can't be read. The layer is initialised by then, but has no content.
bool Page::load(const std::string& scene, const NodeLoaders& loaders)
{
    if (!Layer::init())
        return false;
    setContentSize(size());
    auto* root = SceneReader(loaders).read(scene, this);
    if (root)
        addChild(root);
    return root;
}

bool Page::onAssignCCBMemberVariable(Object*, const std::string& name, Node* node)
{
    // A later node with the same name replaces the earlier one. Every name is accepted, even one
    // that the page doesn't use.
    m_members[name] = node;
    return true;
}
