/*
 * Turns a JSON scene file, with the files it nests, into one tree of nodes. SceneReader::read
 * makes a Builder for a single load; readFile parses a file, buildNode walks its nodes
 * recursively, and setProperty converts the values for the node's loader. A File property leads
 * back into readFile, so the counters and the lists of nodes are shared by the whole nest of
 * files. tell has to come last, since it hands out nodes of the finished tree.
 */
#include "engine/scene/scene_reader.h"

#include "engine/base/log.h"
#include "engine/file/json.h"
#include "engine/scene/timeline_reader.h"

#include <algorithm>

namespace engine {

namespace {
// Limits for damaged files, which mustn't exhaust the stack or the memory. For example, a file that nests itself twice
// would double at every level.
constexpr int kDeepestFile = 16, kDeepestNode = 200;
constexpr size_t kMostNodes = 10000, kMostText = kLargestJson; // for a file together with all its nested files

// Builds one tree from a file and its nested files.
class Builder {
public:
    Builder(const NodeLoaders& loaders, Object* owner, MemberAssigner* assigner, LoadListener* listener)
        : m_loaders(loaders)
        , m_owner(owner)
        , m_assigner(assigner)
        , m_listener(listener)
    {
    }

    Ref<Node> readFile(const std::string& name);
    void tell();

private:
    // Belongs to one call of readFile, so a file's timelines find the names of that file only, not
    // those of a file it nests.
    struct File {
        std::string path;
        std::vector<Ref<Node>> named; // nodes with a name, in file order
    };

    Ref<Node> buildNode(const rapidjson::Value& json, File& file);
    void setProperty(const File& file, NodeLoader& loader, Node* node, const char* name, const rapidjson::Value& value);
    static void setCustom(const File& file, Node* node, const rapidjson::Value& custom);

    const NodeLoaders& m_loaders;
    Object* m_owner;
    MemberAssigner* m_assigner;
    LoadListener* m_listener;
    std::vector<Ref<Node>> m_members;
    // In order of completion: a node follows its children and the nodes of a file it nests. The
    // size also serves as the count for kMostNodes.
    std::vector<std::pair<Ref<Node>, NodeLoader*>> m_loaded;
    int m_nesting = 0, m_depth = 0; // how deep the reader is in nested files, and in the tree of nodes
    size_t m_text = 0; // total bytes of all files read; a file that is nested twice counts twice
};

Ref<Node> Builder::readFile(const std::string& name)
{
    // Both "menu" and "menu.ccbi" lead to "menu.ccbi".
    File file { name.ends_with(".ccbi") ? name : name + ".ccbi", {} };
    rapidjson::Document json;
    const size_t text = readJson(file.path, json);
    if (text == 0) {
        flaw("Scene file %s is missing or broken", file.path);
        return {};
    }
    // The size is known only after parsing, so the file that crosses the limit is parsed, but no
    // node is built from it.
    if ((m_text += text) > kMostText) {
        flaw("Scene file %s exceeds the size limit for nested files", file.path);
        return {};
    }
    auto* rootJson = jsonMember(json, "root");
    if (!rootJson || !rootJson->IsObject()) {
        flaw("Scene file %s has no root", file.path);
        return {};
    }
    // The nodes come first, because buildNode fills file.named, where the timelines look up the
    // nodes they animate.
    Ref<Node> root = buildNode(*rootJson, file);
    Ref<Timelines> timelines = TimelineReader(file.path, file.named).read(root, json);
    root->setUserObject(timelines);
    // Starting a timeline applies its first values at once, so the assigners and the listener
    // already see them.
    if (auto first = jsonText(json, "autoPlay"); !first.empty())
        timelines->run(first);
    // Nested files have added their nodes during buildNode. If the named nodes are A and B, and B
    // nests a file with X, the order is X, A, B.
    m_members.insert(m_members.end(), file.named.begin(), file.named.end());
    return root;
}

// Called after the whole tree was built. Members are assigned before the listener is notified, so that the listener can
// use them.
void Builder::tell()
{
    auto* ownerAssigner = as<MemberAssigner>(m_owner);
    // An owner that is also the assigner would otherwise be offered a refused node twice.
    if (ownerAssigner == m_assigner)
        ownerAssigner = nullptr;
    for (auto& node : m_members) {
        // The target is the owner passed to SceneReader::read, also for nodes of nested files and
        // whichever assigner is asked.
        auto offer = [&](MemberAssigner* to) {
            return to && to->onAssignCCBMemberVariable(m_owner, node->getName(), node);
        };
        if (!offer(m_assigner))
            offer(ownerAssigner);
    }
    if (m_listener)
        for (auto& [node, loader] : m_loaded)
            m_listener->onNodeLoaded(node, loader);
}

// Creates the node, applies its properties and custom entries, calls onLoaded and only then builds
// the children by recursion. If the class is unknown or can't create a node, a plain node takes
// its place, so that the name and the children aren't lost.
Ref<Node> Builder::buildNode(const rapidjson::Value& json, File& file)
{
    auto ownName = jsonText(json, "name");
    FlawScope scope(file.path, ownName);
    auto className = jsonMember(json, "class") ? jsonText(json, "class") : "Node";
    auto* loader = m_loaders.find(className);
    if (!loader) {
        // Static, since m_loaded keeps the pointer until tell passes it to the listener.
        static NodeLoader plain;
        flaw("%s: unknown class \"%s\"", file.path, className);
        loader = &plain;
    }
    Ref<Node> node = loader->createNode();
    if (!node) {
        flaw("%s: can't create a node of class %s", file.path, className);
        node = Node::create();
    }
    if (!ownName.empty()) {
        node->setName(ownName);
        // Added before the children are built, so a parent precedes its named descendants.
        file.named.push_back(node);
    }

    // Set aside, so that the position of these two members in the JSON object doesn't matter.
    const rapidjson::Value *custom = nullptr, *children = nullptr;
    for (auto& member : json.GetObject()) {
        std::string_view name = member.name.GetString();
        if (name == "custom")
            custom = &member.value;
        else if (name == "children")
            children = &member.value;
        else if (name != "class" && name != "name")
            setProperty(file, *loader, node, member.name.GetString(), member.value);
    }
    if (custom && custom->IsObject())
        setCustom(file, node, *custom);
    // At this point the node has its properties, but not yet the children listed in the file.
    loader->onLoaded(node);

    // The root builds its children at depth 1. A node at depth 200 may still have children, but
    // one at 201 loses them. The root of a nested file counts at the same depth as the node that
    // nests it, because setProperty runs before this step.
    ++m_depth;
    if (children && m_depth > kDeepestNode)
        flaw("%s: nodes nest too deep", file.path);
    else if (children && children->IsArray())
        for (auto& child : children->GetArray()) {
            // Counts finished nodes, so the ancestors still being built aren't included. Once
            // 10001 are finished, the remaining siblings are dropped, here and at the levels
            // above.
            if (m_loaded.size() > kMostNodes) {
                flaw("%s: too many nodes", file.path);
                break;
            }
            if (child.IsObject())
                node->addChild(buildNode(child, file));
        }
    --m_depth;
    m_loaded.emplace_back(node, loader);
    return node;
}

// The loader decides which type the property has, and the value must fit it. Each case sets
// `fits`; where it's false, the loader isn't called and the flaw at the end is reported.
void Builder::setProperty(
    const File& file, NodeLoader& loader, Node* node, const char* name, const rapidjson::Value& value)
{
    using Type = NodeLoader::Type;
    auto* type = loader.typeOf(name);
    if (!type) {
        flaw("%s: unknown property %s", file.path, name);
        return;
    }

    auto text = value.IsString() ? std::string(value.GetString(), value.GetStringLength()) : std::string();
    // Numbers that the value doesn't contain stay 0.
    double n[4] {};
    size_t count = jsonNumbers(value, n);
    auto number = [&](int i) { return float(n[i]); };
    // Clamped first, since converting a double outside the target's range is undefined. For
    // example, 300 becomes 255 and -5 becomes 0.
    auto byte = [&](int i) { return uint8_t(std::clamp(n[i], 0.0, 255.0)); };
    auto factor = [&](int i) { return uint32_t(std::clamp(n[i], 0.0, 65535.0)); };
    bool fits = false;
    // Stores the result as well as returning it, so one call both guards the loader and decides
    // about the flaw.
    auto has = [&](size_t wanted) { return fits = count == wanted; };
    switch (*type) {
    case Type::Point:
        if (has(2))
            loader.onPoint(node, name, { number(0), number(1) });
        break;
    case Type::Size:
        if (has(2))
            loader.onSize(node, name, { number(0), number(1) });
        break;
    case Type::ScaledFloat:
        // A single number serves for both arguments: 0.5 gives 0.5 and 0.5, while [0.5, 2] gives
        // 0.5 and 2.
        if (has(1) || has(2))
            loader.onScaledFloat(node, name, number(0), number(count == 1 ? 0 : 1));
        break;
    case Type::Float:
        if (has(1))
            loader.onFloat(node, name, number(0));
        break;
    case Type::Integer:
        // The bounds lie within the range of int. A fraction is cut off, so 2.9 becomes 2.
        if (has(1))
            loader.onInteger(node, name, int(std::clamp(n[0], -1e9, 1e9)));
        break;
    case Type::Byte:
        if (has(1))
            loader.onByte(node, name, byte(0));
        break;
    case Type::Color:
        if (has(3))
            loader.onColor(node, name, { byte(0), byte(1), byte(2) });
        break;
    case Type::Flip:
        if (has(2))
            loader.onFlip(node, name, n[0] != 0, n[1] != 0);
        break;
    case Type::BlendFunc:
        if (has(2))
            loader.onBlendFunc(node, name, { factor(0), factor(1) });
        break;
    case Type::Check:
        if (has(1))
            loader.onCheck(node, name, n[0] != 0);
        break;
    case Type::Insets:
        if (has(4))
            loader.onInsets(node, name, { number(0), number(1), number(2), number(3) });
        break;
    case Type::Numbers:
        // One number is enough, and the others are 0: [5, 6] arrives as 5, 6, 0, 0.
        fits = count > 0;
        if (fits)
            loader.onNumbers(node, name, { number(0), number(1), number(2), number(3) });
        break;
    case Type::Text:
        fits = value.IsString();
        if (fits)
            loader.onText(node, name, text);
        break;
    case Type::Font:
        fits = value.IsString();
        if (fits)
            loader.onFont(node, name, bundlePath(text));
        break;
    case Type::SpriteFrame:
        fits = value.IsString();
        // An empty name is a valid value that leaves the node's frame alone. If no frame is found,
        // the loader isn't called either.
        if (Ref<SpriteFrame> frame = fits && !text.empty() ? FrameCache::find(bundlePath(text)) : nullptr)
            loader.onSpriteFrame(node, name, frame);
        break;
    case Type::File:
        fits = value.IsString();
        if (!fits)
            break;
        // This ends a file that nests itself. The outermost file has nesting 0, so 16 more levels
        // can open. `fits` is already true here, so the flaw about a wrong type doesn't follow.
        if (m_nesting == kDeepestFile || m_loaded.size() > kMostNodes) {
            flaw("%s: scene files nest too deep", file.path);
            break;
        }
        ++m_nesting;
        // Recurses through buildNode back to this method. If the root is null, readFile has
        // reported why, and the property stays unset.
        if (auto root = readFile(bundlePath(text)))
            loader.onFile(node, name, root);
        --m_nesting;
        break;
    }
    if (!fits)
        flaw("%s: property %s has a value of the wrong type", file.path, name);
}

void Builder::setCustom(const File& file, Node* node, const rapidjson::Value& custom)
{
    // Null for a node that doesn't implement CustomProperties; each entry is then reported by its
    // name.
    auto* taker = as<CustomProperties>(node);
    for (auto& entry : custom.GetObject()) {
        // If the node takes custom properties, a null, an array or an object matches no branch and
        // is passed over.
        auto& value = entry.value;
        if (!taker)
            flaw("%s: this node's class doesn't support the custom property %s", file.path, entry.name.GetString());
        else if (value.IsBool())
            taker->onCustomProperty(entry.name.GetString(), value.GetBool());
        else if (value.IsNumber())
            taker->onCustomProperty(entry.name.GetString(), value.GetDouble());
        else if (value.IsString())
            taker->onCustomProperty(entry.name.GetString(), std::string(value.GetString(), value.GetStringLength()));
    }
}
}

// The reader owns the loaders, but keeps plain pointers to the assigner and the listener, which
// must still exist whenever `read` is called.
SceneReader::SceneReader(NodeLoaders loaders, MemberAssigner* assigner, LoadListener* listener)
    : m_loaders(std::move(loaders))
    , m_assigner(assigner)
    , m_listener(listener)
{
}

Node* SceneReader::read(const std::string& path, Object* owner)
{
    // A new one for each call, so the limits count from 0 and nodes of an earlier load aren't
    // offered again.
    Builder builder(m_loaders, owner, m_assigner, m_listener);
    auto root = builder.readFile(path);
    // Only the outermost file can make the whole load fail.
    if (!root)
        return nullptr;
    builder.tell();
    return root; // the autorelease pool keeps it until the end of the frame
}

}
