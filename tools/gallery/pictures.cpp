#include "tools/gallery/page.h"

namespace {

// What the list of pictures can draw. The page is only a scene file.
class PicturesPage : public Page {
public:
    static PicturesPage* create() { return engine::make<PicturesPage>(); }
    bool init() override { return load("publish/gallery/pictures.ccbi"); }
};

}

Page* picturesPage()
{
    return PicturesPage::create();
}
