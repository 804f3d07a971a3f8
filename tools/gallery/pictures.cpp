#include "tools/gallery/page.h"

namespace {

// Shows what the packer can draw. The scene file contains the whole page.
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
