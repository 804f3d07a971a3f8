/*
 * Tests how scene files become node trees: properties, members, nested files, broken or endless
 * input, and loaders that a program replaces. A test writes its files as JSON text through the
 * fixture, reads them and inspects the resulting nodes, often by looking them up by name. Messages
 * that the reading should put into the log are announced beforehand with expectFlaw() or
 * overlookFlaws(). The Teller records the calls of the reader in one string, so that their order
 * can be compared.
 */
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/file/json.h"
#include "engine/scene/loaders.h"
#include "engine/scene/particles.h"
#include "engine/scene/timelines.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "tests/engine/scene_file.h"

#include <algorithm>

using namespace engine;

namespace {
class SceneFiles : public SceneFileTest {
protected:
    // Records the calls of the scene reader, in order.
    struct Teller : Node, MemberAssigner, LoadListener {
        static Teller* create() { return make<Teller>(); }
        bool onAssignCCBMemberVariable(Object* target, const std::string& name, Node* node) override
        {
            // A node must have its parent and its name by the time it's offered as a member. The
            // outermost root is the exception, as it has no parent yet.
            EXPECT_TRUE(node->getParent() || name == "root");
            EXPECT_EQ(node->getName(), name);
            // A "?" marks a target other than this object, which is how the story shows whether
            // the Teller is asked as the assigner for another owner.
            story += name + (target == this ? " " : "? ");
            // True claims the member, so the reader doesn't offer it to the owner as well.
            return name == taken;
        }
        void onNodeLoaded(Node* node, NodeLoader* loader) override
        {
            // Nodes without a name are left out of the story, such as the roots of middle.ccbi and
            // leaf.ccbi.
            if (!node->getName().empty())
                story += "(" + node->getName() + ") ";
        }
        std::string story, taken;
    };
};
}

TEST_F(SceneFiles, NodesGetWhatTheFileSays)
{
    // Both flaws are tolerated: the button is still created without its font, and the unknown
    // class doesn't stop the loading. The messages begin with the file and, if it has one to name,
    // the node.
    expectFlaw("all.ccbi, button: Font publish/font/some.ttf is missing");
    expectFlaw("all.ccbi: unknown class \"ZQWonder\"");
    // Some values test more than plain reading: the text has a comment, which standard JSON
    // doesn't allow, "scale" is once a number and once a pair, and 300 is beyond the range of a
    // colour.
    write("all.ccbi", R"({ // a comment
        "root": { "class": "Layer", "name": "root", "contentSize": [640, 960], "children": [
            { "name": "plain", "tag": 7, "position": [1, 2], "anchorPoint": [0.5, 1], "contentSize": [30, 40],
              "scale": 2, "rotation": 30, "skew": [3, 4], "visible": false, "opacity": 99, "color": [1, 2, 300],
              "zOrder": -5, "allowTouch": false },
            { "class": "Label", "name": "label", "fontSize": 33, "string": "Hello", "scale": [1, 3],
              "dimensions": [200, 50], "horizontalAlignment": 2 },
            { "class": "Button", "name": "button", "fontName": "font/some.ttf", "fontSize": 31, "title|1": "OK",
              "title|2": "Down", "preferedSize": [120, 40], "enabled": false, "swallow": false, "touchPriority": -3 },
            { "class": "ScrollView", "name": "view", "viewSize": [100, 200], "direction": 0, "bounce": false,
              "container": "ui/inner" },
            { "class": "Particles", "name": "stars", "rate": 20, "life": [1, 0.2], "startColor": [1, 0.5, 0, 1],
              "blendFunc": [1, 1], "positionType": 2, "autoRemove": true },
            { "class": "ZQWonder", "name": "unknown", "children": [ { "name": "below" } ] } ] } })");
    write("inner.ccbi", R"({ "root": { "name": "inside", "contentSize": [500, 200] } })");
    clearRecentLog();
    auto* root = show("all"); // the file's extension can be left out
    ASSERT_TRUE(as<Layer>(root));

    auto* plain = findMember("plain");
    ASSERT_TRUE(plain);
    EXPECT_EQ(root->getFirstChild(), plain);
    EXPECT_EQ(plain->getTag(), 7);
    EXPECT_EQ(plain->getPosition(), (Point { 1, 2 }));
    EXPECT_EQ(plain->getAnchorPoint(), (Point { 0.5f, 1 }));
    // One number sets the scale of both axes. The label's pair [1, 3] sets them separately.
    EXPECT_EQ(plain->getScaleY(), 2);
    EXPECT_EQ(plain->getSkewY(), 4);
    EXPECT_FALSE(plain->isVisible() || plain->isAllowTouch());
    EXPECT_EQ(plain->getOpacity(), 99);
    // 300 is reduced to 255, the highest value.
    EXPECT_EQ(plain->getColor(), (Color { 1, 2, 255 }));

    auto* label = as<Label>(findMember("label"));
    ASSERT_TRUE(label);
    EXPECT_EQ(label->getString(), "Hello");
    EXPECT_EQ(label->getFontSize(), 33);
    EXPECT_EQ(label->getContentSize(), (Size { 200, 50 }));
    EXPECT_EQ(label->getScaleY(), 3);

    auto* button = as<Button>(findMember("button"));
    ASSERT_TRUE(button);
    // The number after the bar chooses the button's state: "title|2" is the title for
    // kHighlighted.
    EXPECT_EQ(button->getTitle(kHighlighted), "Down");
    // The file gives the path relative to "publish/". The label keeps the full name although the
    // font is missing.
    EXPECT_EQ(button->getTitleLabel()->getFontName(), "publish/font/some.ttf");
    EXPECT_EQ(button->getTitleLabel()->getFontSize(), 31);
    EXPECT_EQ(button->getContentSize(), (Size { 120, 40 }));
    EXPECT_FALSE(button->isEnabled() || button->isSwallow());
    EXPECT_EQ(button->getTouchPriority(), -3);

    auto* view = as<ScrollView>(findMember("view"));
    ASSERT_TRUE(view);
    // The container comes from another scene file, and that file's root is the container itself.
    // The content size is therefore its 500 x 200 and not the viewSize.
    EXPECT_EQ(view->getContainer(), findMember("inside"));
    EXPECT_EQ(view->getContentSize(), (Size { 500, 200 }));
    EXPECT_EQ(view->getDirection(), ScrollView::Horizontal);

    auto* stars = as<Particles>(findMember("stars"));
    ASSERT_TRUE(stars);
    EXPECT_EQ(stars->getConfig().life.spread, 0.2f);
    EXPECT_EQ(stars->getConfig().startColor[1], 0.5f);
    EXPECT_EQ(stars->getBlendFunc(), (BlendFunc { 1, 1 }));
    EXPECT_EQ(stars->getPositionType(), Particles::Grouped);
    EXPECT_TRUE(stars->getConfig().autoRemove);
    // The children of a node with an unknown class are still loaded.
    EXPECT_TRUE(findMember("below"));
}

TEST_F(SceneFiles, MembersComeFromTheInnermostFileFirst)
{
    write("outer.ccbi", R"({ "root": { "name": "root", "children": [
        { "name": "a", "children": [ { "name": "b" } ] }, { "class": "File", "name": "c", "file": "ui/middle.ccbi" },
        { "name": "d" }, { "class": "File", "name": "e", "file": "ui/leaf.ccbi" } ] } })");
    write("middle.ccbi", R"({ "root": { "children": [
        { "name": "m" }, { "class": "File", "file": "ui/leaf.ccbi" }, { "name": "a" } ] } })");
    write("leaf.ccbi", R"({ "root": { "children": [ { "name": "leaf" } ] } })");

    auto* owner = Teller::create();
    // The Teller is assigner, listener and owner at once. Still, the story must have each member
    // once per node, so the reader must not ask the same object twice.
    auto* root = SceneReader(NodeLoaders::standard(), owner, owner).read("publish/ui/outer.ccbi", owner);
    ASSERT_TRUE(root);
    // Nested files assign their members before the file that includes them: the inner "leaf" comes
    // before "m a", and the names of outer.ccbi come last. Within one file, a parent comes before
    // its children, as in "root a b". Listeners are called the other way round, so "(b)" comes
    // before "(a)" and "(root)" is last.
    EXPECT_EQ(owner->story,
        "leaf m a leaf root a b c d e " // first all members, then all listeners, which are in parentheses
        "(b) (a) (m) (leaf) (a) (c) (d) (leaf) (e) (root) ");

    // Members are offered to the assigner first, and then to the owner.
    auto* assigner = Teller::create();
    owner->story.clear();
    assigner->taken = "m";
    SceneReader(NodeLoaders::standard(), assigner).read("publish/ui/middle.ccbi", owner);
    // The assigner is asked for all three names, with a "?" because the target is the owner. It
    // takes "m", so the owner gets only the other two. No listener was passed, hence no
    // parentheses.
    EXPECT_EQ(assigner->story, "leaf? m? a? ");
    EXPECT_EQ(owner->story, "leaf a ");
}

TEST_F(SceneFiles, ANestedFileGivesItsNodeSizeAndTimelines)
{
    expectFlaw("outer.ccbi, missing: Scene file publish/ui/none.ccbi is missing");
    write("outer.ccbi", R"({ "root": { "children": [
        { "class": "File", "name": "here", "position": [5, 5], "file": "ui/inner.ccbi" },
        { "class": "File", "name": "missing", "file": "ui/none.ccbi" } ] } })");
    write("inner.ccbi", R"({ "root": { "name": "inside", "contentSize": [30, 20] }, "timelines": { "go": {} } })");
    auto* root = show("outer.ccbi");
    auto* here = findMember("here");
    // The File node has no size in outer.ccbi and takes that of the nested root, which becomes its
    // single child.
    EXPECT_EQ(here->getContentSize(), (Size { 30, 20 }));
    EXPECT_EQ(here->getChildrenCount(), 1);
    ASSERT_TRUE(Timelines::of(here));
    // The File node and the nested root share one Timelines object, so the sequence "go" can be
    // reached from either.
    EXPECT_EQ(Timelines::of(here), Timelines::of(findMember("inside")));
    EXPECT_EQ(Timelines::of(here)->sequences().size(), 1u);
    EXPECT_TRUE(Timelines::of(root)); // every root has a Timelines object, even if its file has no timelines
    // If a nested file is missing, its node remains, without children.
    EXPECT_EQ(findMember("missing")->getChildrenCount(), 0);
}

TEST_F(SceneFiles, BrokenFilesDoNoHarm)
{
    overlookFlaws(); // all flaws are allowed, because the test looks for them in the log
    struct {
        const char* text;
        bool gives;
        const char* logged;
    } cases[] = {
        { "{\n\n\"root\": {,} }", false, "bad.ccbi:3: " },
        { "", false, "missing or broken" },
        { "[]", false, "no root" },
        { R"({ "root": 7 })", false, "no root" },
        { R"({ "root": { "position": "left" } })", true, "position" },
        { R"({ "root": { "tag": 1e99, "zOrder": -1e99, "opacity": -3, "color": [-1, 1e9, 0] } })", true, nullptr },
        { R"({ "root": { "colour": [1, 2, 3] } })", true, "colour" },
        { R"({ "root": { "children": [ 7, null, {} ], "custom": 3 } })", true, nullptr },
        { R"({ "root": { "class": "Sprite", "displayFrame": "ui/none.png" } })", true, "none.png" },
        { R"({ "root": {}, "timelines": { "a": { "next": "b", "tracks": { "x": 3 } }, "c": 7 } })", true, "x" },
        { R"({ "root": { "children": [ { "class": "File", "file": "ui/bad" } ] } })", true, "too deep" },
        { R"({ "root": { "class": "File", "file": "../../secret" } })", true, "secret" },
    };
    for (auto& [text, gives, logged] : cases) {
        // The name matters: the case with "ui/bad" includes itself through it, and the first case
        // looks for it in the log.
        write("bad.ccbi", text);
        clearRecentLog();
        EXPECT_EQ(read("bad.ccbi") != nullptr, gives) << text;
        std::string log;
        for (auto& line : recentLog())
            log += line + "\n";
        if (logged)
            EXPECT_NE(log.find(logged), log.npos) << text << "\n" << log;
        else
            EXPECT_EQ(log, "") << text;
    }
    EXPECT_FALSE(read("missing"));

    std::string opened, closed;
    // Makes valid JSON that is 50000 levels deep. Code that makes a nested call for each level
    // without a limit could run out of stack here. The root must still be returned.
    for (int i = 0; i < 50000; ++i) {
        opened += R"("children":[{)";
        closed += "}]";
    }
    write("deep.ccbi", R"({"root":{)" + opened + closed + "}}");
    EXPECT_TRUE(read("deep.ccbi"));
}

// Loading a file with an endless number of nodes must exhaust neither the memory nor the stack. On phones, the render
// thread's stack has only one megabyte.
TEST_F(SceneFiles, AFileOfEndlessNodesEnds)
{
    overlookFlaws("too deep");
    overlookFlaws("too many nodes");
    expectFlaw("self.ccbi exceeds the size limit");
    expectFlaw("self.ccbi is missing or broken");
    // Measures a tree. The root counts too, so a single node has 1 node and 1 level.
    struct Tree {
        size_t nodes = 0, levels = 0;
        explicit Tree(const Node& root)
        {
            for (auto& child : root.getChildren()) {
                Tree below(*child);
                nodes += below.nodes;
                levels = std::max(levels, below.levels);
            }
            ++nodes;
            ++levels;
        }
    };
    const std::string self = R"({ "class": "File", "file": "ui/self" })";
    // The file includes itself twice, so the nodes double with each level: 20 levels would already
    // make about a million. A limit on the depth alone would therefore come too late.
    write("self.ccbi", R"({ "root": { "children": [)" + self + "," + self + "]}}");
    EXPECT_LT(Tree(*read("self.ccbi")).nodes, 15000);

    std::string many = "{}";
    // Each pass doubles the list, so 15 passes make 2^15 = 32768 empty nodes in a single file,
    // more than twice the 15000 that the test accepts.
    for (int i = 0; i < 15; ++i)
        many += "," + many;
    write("self.ccbi", R"({ "root": { "children": [)" + many + "]}}");
    EXPECT_LT(Tree(*read("self.ccbi")).nodes, 15000);

    // Here the list is just a long string of 98303 characters, which every inclusion would read
    // and lay into another label. Fewer than 50 nodes may result, so the amount of text must count
    // and not only the number of nodes.
    write("self.ccbi",
        R"({ "root": { "string": ")" + many + R"(", "class": "Label", "children": [)" + self + "," + self + "]}}");
    EXPECT_LT(Tree(*read("self.ccbi")).nodes, 50);
    // Spaces after the root are valid JSON, so it's the length alone, just above kLargestJson,
    // that makes the reading fail.
    write("self.ccbi", R"({ "root": {} })" + std::string(kLargestJson, ' '));
    EXPECT_FALSE(read("self.ccbi"));

    std::string chain = self;
    // Wraps the inclusion in 150 levels, so that two rounds through the file would already exceed
    // 300. Staying below 250 means that levels are counted across files and not anew in each.
    for (int i = 0; i < 150; ++i)
        chain = R"({ "children": [)" + chain + "]}";
    write("self.ccbi", R"({ "root": )" + chain + "}");
    EXPECT_LT(Tree(*read("self.ccbi")).levels, 250);
}

// A program can replace the loaders that create the engine's widgets from scene files. The loader in this test gives
// labels two more properties, "glow" and "fuel".
TEST_F(SceneFiles, LoadersOfTheProgramReplaceTheEngines)
{
    struct Lamp : Label, CustomProperties {
        static Lamp* create() { return make<Lamp>(); }
        void onCustomProperty(const std::string& name, const PropertyValue& value) override { custom[name] = value; }
        float glow = 0;
        std::map<std::string, PropertyValue> custom;
    };
    struct LampLoader : LabelLoader {
        LampLoader()
        {
            // A property with a function stores its value directly. declare() just makes "fuel"
            // known as a text, whose value then arrives in onText().
            property("glow", Type::Float, [](Lamp& lamp, float glow) { lamp.glow = glow; });
            declare("fuel", Type::Text);
        }
        Node* createNode() override { return Lamp::create(); }
        // Keeps "fuel" for itself and passes other texts on, or the label would lose its string.
        // The added "!" proves that the text came this way: "Light" becomes "Light!".
        void onText(Node* node, const char* name, const std::string& value) override
        {
            // name is a char pointer. The std::string makes this a comparison of the texts and not
            // of the addresses.
            if (name == std::string("fuel"))
                as<Lamp>(node)->custom["fuel"] = value;
            else
                LabelLoader::onText(node, name, value + "!");
        }
    };
    // The lamp is in a nested file, so the reader must use the given loaders for included files
    // too.
    write("outer.ccbi", R"({ "root": { "class": "File", "file": "ui/lamp" } })");
    write("lamp.ccbi", R"({ "root": { "class": "Label", "name": "lamp", "glow": 0.5, "rotation": 3,
        "string": "Light", "fuel": "oil",
        "custom": { "on": true, "watts": 60 } } })");
    auto loaders = NodeLoaders::standard();
    loaders.add("Label", std::make_shared<LampLoader>());
    auto* root = SceneReader(loaders).read("publish/ui/outer");
    auto* lamp = as<Lamp>(root->getFirstChild());
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->glow, 0.5f);
    EXPECT_EQ(lamp->getString(), "Light!");
    EXPECT_EQ(lamp->getRotation(), 3);
    // "on" and "watts" came through onCustomProperty(), "fuel" through onText().
    EXPECT_EQ(
        lamp->custom, (std::map<std::string, PropertyValue> { { "on", true }, { "watts", 60.0 }, { "fuel", "oil" } }));
}
