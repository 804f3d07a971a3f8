// Converts effects: bundle/particles/NAME.json becomes particles/NAME.ptx. bundle/README.md explains the format.
#include "Base/ZQStream.h"
#include "ParticleSystem/particles/EffectFile.h"
#include "tools/packer/json.h"
#include "tools/packer/look.h"

#include <algorithm>
#include <cstring>

using namespace Q5NParticles;

namespace pack {

namespace {

// Takes the place of the game's renderer, but loads no texture. Stores only the name and the size of the picture.
class PictureRenderer : public Q5NTextureRenderer {
public:
    PictureRenderer(std::string picture, Extent size)
        : name(std::move(picture))
        , m_size(size)
    {
    }
    void setTexture(const std::string&) override { }
    int getWidth() const override { return m_size.width; }
    int getHeight() const override { return m_size.height; }
    void onDraw(unsigned char*, unsigned) override { }

    const std::string name;

private:
    Extent m_size;
};

// Writes the fields of a record. Each record's function `fields` lists them, and the game reads them with the same
// function. So the order is always the same.
class Writer {
public:
    // The comma fold writes the values from left to right, so the file has the order in which
    // `fields` passes them. The overloads of write() choose the form of each value.
    template <class... Values>
    void operator()(Values&... values)
    {
        (write(values), ...);
    }
    void truncated(auto&... numbers) { (stream.WriteFloat(float(numbers)), ...); }
    // Writes lists of equal length. Only the length of the first is stored, followed by the
    // contents of each list in turn: 3 floats and 3 ints become the number 3, then the floats,
    // then the ints. A list of another length would shift whatever follows.
    void lists(auto& first, auto&... others)
    {
        stream.WriteInt(int(first.size()));
        (writeList(first), ..., writeList(others));
    }

    ZQStream stream = ZQStream::CreateWriteStream();

private:
    void write(int& value) { stream.WriteInt(value); }
    void write(float& value) { stream.WriteFloat(value); }
    void write(bool& value) { stream.WriteChar(value); }
    void write(std::vector<float>& list) { lists(list); }
    // Used for types that have no overload of their own. The record's `fields` calls this writer
    // again with its members, so nested records are written in place.
    template <class Record>
    void write(Record& record)
    {
        record.fields(*this);
    }
    template <class Number>
    void writeList(const std::vector<Number>& list)
    {
        // Copies the numbers as they are in memory, so the file has the byte order of the machine
        // that packs it.
        stream.WriteBytes({ reinterpret_cast<const char*>(list.data()), list.size() * sizeof(Number) });
    }

    // Writes the position of the object's class in the list of kinds, and then its fields. The
    // third class in the list gets the number 2, so a change to the order of the list changes the
    // format. The type must match exactly: for a class that isn't listed, nothing is written. The
    // object must not be null.
    template <class Base, class... All>
    void writeKind(const std::unique_ptr<Base>& object, Kinds<All...>)
    {
        int i = 0;
        // The null pointers are never followed. They only tell the lambda which type to try.
        auto writeAs = [&]<class Kind>(Kind*) {
            if (typeid(*object) == typeid(Kind)) {
                stream.WriteInt(i);
                write(static_cast<Kind&>(*object));
            }
            ++i;
        };
        (writeAs(static_cast<All*>(nullptr)), ...);
    }
    void write(std::unique_ptr<Q5NAbstractShape>& shape) { writeKind(shape, ShapeKinds()); }
    void write(std::unique_ptr<Q5NRateInterface>& rate) { writeKind(rate, RateKinds()); }
    void write(std::unique_ptr<Q5NAbstractRenderer>& renderer)
    {
        // The cast is valid because readEmitter() gives its emitters no other kind of renderer.
        // The name is written after its length, and the remaining fields follow.
        auto& shown = static_cast<PictureRenderer&>(*renderer);
        stream.WriteInt(0);
        stream.WriteInt(int(shown.name.size()));
        stream.WriteBytes(shown.name);
        write(shown);
    }
    void write(std::unique_ptr<Q5NEmitter>& emitter)
    {
        // A node without a picture has no emitter, so a 1 or a 0 comes first and tells whether the
        // emitter's fields follow.
        stream.WriteInt(emitter != nullptr);
        if (emitter)
            write(*emitter);
    }
    void write(std::vector<EffectNode>& children)
    {
        // Each child writes its own children in the same way, so a whole tree is stored depth
        // first.
        stream.WriteInt(int(children.size()));
        for (auto& child : children)
            write(child);
    }
};

// Reads the fields of a record. Fields that nothing has read are reported as mistakes.
class Fields {
public:
    // Keeps a reference, so the record must live longer than this object.
    explicit Fields(const Json& json)
        : m_json(json)
    {
        if (json.kind != Json::Record)
            json.fail("this should be an object: { ... }");
    }
    // Asking for a field is what makes its name known, even if the record doesn't have it. So each
    // optional field must be asked for before checkNames() runs. Returns null if the field is
    // missing.
    const Json* operator()(const char* name)
    {
        m_known.insert(name);
        return m_json.find(name);
    }
    // A missing field leaves `value` alone, so whatever the caller stored there before is the
    // default. The other readers below do the same.
    void number(const char* name, float& value)
    {
        if (auto* json = (*this)(name))
            value = numberOf(*json);
    }
    void number(const char* name, int& value)
    {
        if (auto* json = (*this)(name))
            value = int(numberOf(*json));
    }
    void flag(const char* name, bool& value)
    {
        if (auto* json = (*this)(name))
            value = json->number != 0;
    }
    // Reads two values, which are written as a list of two numbers, or as one number for both.
    void pair(const char* name, float& a, float& b)
    {
        if (auto* json = (*this)(name))
            std::tie(a, b) = pairOf(*json);
    }
    void checkNames() const
    {
        for (size_t i = 0; i < m_json.names.size(); ++i)
            if (!m_known.contains(m_json.names[i]))
                m_json.items[i].fail("'" + m_json.names[i] + "' isn't known here");
    }

    static float numberOf(const Json& json)
    {
        if (json.kind != Json::Number)
            json.fail("this should be a number");
        return float(json.number);
    }
    static std::pair<float, float> pairOf(const Json& json)
    {
        if (json.kind != Json::List)
            return { numberOf(json), numberOf(json) };
        if (json.items.size() != 2)
            json.fail("this should be one number or two");
        return { numberOf(json.items[0]), numberOf(json.items[1]) };
    }

private:
    const Json& m_json;
    std::set<std::string> m_known;
};

// Returns the curve with many more points than the file lists, because the game doesn't interpolate between points.
std::vector<float> curveOf(const Json& json)
{
    constexpr size_t kPoints = 33;
    if (json.kind != Json::List || json.items.size() < 2)
        json.fail("a curve is a list of numbers");
    std::vector<float> curve;
    for (size_t i = 0; i < kPoints; ++i) {
        // Spreads the points evenly over the listed numbers. For the curve [0, 1, 0], point 8 is
        // at 8 / 32 * 2 = 0.5, halfway between the first two numbers, so its value is 0.5. Point
        // 16 hits the middle number exactly.
        double at = double(i) / (kPoints - 1) * double(json.items.size() - 1);
        // The last point is at the last number, which has no successor. The limit makes it start
        // from the last but one, with a factor of 1. This needs at least two numbers, which is
        // checked above.
        auto before = std::min(size_t(at), json.items.size() - 2);
        curve.push_back(std::lerp(Fields::numberOf(json.items[before]), Fields::numberOf(json.items[before + 1]),
            float(at - double(before))));
    }
    return curve;
}

// Reads an option: a number, a range [from, to], or a record { "of": number or range, "curve": factors }.
void readOption(const Json* json, Q5NValueOption& option, float unit = 1)
{
    if (!json)
        return;
    // The value of "of" is read by the same function, with the same unit. The curve isn't
    // multiplied by the unit, because it holds factors.
    if (json->kind == Json::Record) {
        Fields fields(*json);
        readOption(fields("of"), option, unit);
        if (auto* curve = fields("curve"))
            option.curve = curveOf(*curve);
        return fields.checkNames();
    }
    // The upper end goes first. With a unit of 0.5, the range [10, 20] becomes setValue(10, 5),
    // and the single number 10 becomes setValue(5, 5).
    auto [from, to] = Fields::pairOf(*json);
    option.setValue(to * unit, from * unit);
}

// Returns the position of the word in the list. Callers use it as an index or as the value of an
// enum, so the order of their words matters.
size_t wordOf(const Json& json, std::initializer_list<const char*> words)
{
    auto found = std::find(words.begin(), words.end(), json.text);
    if (found == words.end()) {
        std::string all;
        for (auto* word : words)
            all += all.empty() ? word : std::string(", ") + word;
        json.fail("'" + json.text + "' should be one of " + all);
    }
    return size_t(found - words.begin());
}

class EffectMaker {
public:
    // Stores references only, so the four arguments must live as long as the maker.
    EffectMaker(Plan& plan, const Palette& palette, const Json& parts, const std::map<std::string, Json>& effects)
        : m_plan(plan)
        , m_palette(palette)
        , m_parts(parts)
        , m_effects(effects)
    {
    }

    // Returns the contents of an effect's file. The effect has four layers, because a battle shows some of its parts
    // behind the cards, and others in front of them.
    std::string make(const Json& json) const
    {
        EffectNode root;
        root.children.resize(4);
        addLayers(root, json, 0);
        Writer writer;
        writer(root);
        return std::string(writer.stream.Data());
    }

private:
    void addLayers(EffectNode& root, const Json& json, float delay) const
    {
        Fields fields(json);
        // Other effects to play as well, written as [[name, start in seconds], ...]. They're drawn behind the effect's
        // own parts.
        if (auto* others = fields("then"))
            for (auto& other : others->items) {
                if (other.items.size() != 2 || !m_effects.contains(other.items[0].text))
                    other.fail("this should be the name of an effect and its seconds");
                auto& effect = m_effects.at(other.items[0].text);
                // This limit also keeps effects that name each other from calling addLayers()
                // without end.
                if (effect.find("then"))
                    other.fail("an effect within 'then' can't have a 'then' of its own");
                // Adds the other effect's parts to the same four layers. Its own "at" applies to
                // them, not the one that is read below.
                addLayers(root, effect, delay + Fields::numberOf(other.items[1]));
            }
        float x = 0, y = 0; // added to the positions of all parts
        fields.pair("at", x, y);
        // The names are in the order of the root's four children. The iterator moves on even if
        // the effect doesn't have a layer, so that names and children stay in step.
        for (auto layer = root.children.begin(); auto* name : { "ground", "behind", "front", "top" }) {
            if (auto* nodes = fields(name))
                for (auto& node : nodes->items) {
                    auto& part = layer->children.emplace_back(readNode(node, delay));
                    part.x += x;
                    part.y += y;
                }
            ++layer;
        }
        fields.checkNames();
    }

    // If the record has a field `like`, adds the fields of the part that `like` names. The record's own fields take
    // precedence.
    Json complete(const Json& json) const
    {
        auto* like = json.find("like");
        if (!like)
            return json;
        auto* part = m_parts.find(like->text);
        if (!part)
            like->fail("no part is called '" + like->text + "'");
        // The part may have a `like` of its own, so it's completed first. Along such a chain, the
        // fields nearest to the effect win.
        auto whole = complete(*part);
        // Mistakes about the record as a whole should point to where the part is used, not to
        // where it's defined.
        whole.place = json.place;
        for (size_t i = 0; i < json.items.size(); ++i)
            whole.set(json.names[i], json.items[i]);
        return whole;
    }

    EffectNode readNode(const Json& written, float delay) const
    {
        auto json = complete(written);
        Fields fields(json);
        // complete() leaves `like` in the record. Asking for it here keeps checkNames() from
        // reporting it.
        fields("like");
        EffectNode node;
        fields.pair("at", node.x, node.y);
        fields.pair("scale", node.scaleX, node.scaleY);
        fields.number("rotation", node.rotation);
        // Delays add up on the way down: a node with "after" 0.2 and a child with "after" 0.3
        // start the child's particles after 0.5 seconds.
        if (auto* after = fields("after")) // a delay for this node and for its children, which are listed in "with"
            delay += Fields::numberOf(*after);
        if (auto* children = fields("with"))
            for (auto& child : children->items)
                node.children.push_back(readNode(child, delay));
        // The emitter's fields are in the same record as the node's, so the names are checked only
        // after both were read. Without a picture, a field such as "life" is reported as unknown.
        if (auto* picture = fields("picture"))
            node.emitter = readEmitter(fields, *picture, delay);
        fields.checkNames();
        return node;
    }

    std::unique_ptr<Q5NEmitter> readEmitter(Fields& fields, const Json& picture, float delay) const
    {
        auto emitter = std::make_unique<Q5NEmitter>();
        emitter->loop = emitter->worldSpace = false;
        emitter->duration = 1;
        // Must be set before readRate(), which subtracts it from the times of the bursts.
        emitter->startDelay = delay;
        fields.number("most", emitter->maxParticles);
        readRate(fields, *emitter);
        // Comes after readRate(), so that "seconds" takes precedence over the duration that bursts
        // set.
        fields.number("seconds", emitter->duration);
        fields.flag("loop", emitter->loop);
        fields.flag("world", emitter->worldSpace);
        readShape(fields, *emitter);

        auto renderer = readRenderer(fields, picture);
        // For a picture that is 64 wide, a size of 32 becomes a scale of 0.5. The width must be
        // read before the renderer is moved into the emitter.
        float pixel = 1 / float(renderer->regionWidth); // the scale at which the picture is one point wide
        emitter->setRenderer(std::move(renderer));

        auto& birth = emitter->getParticleOption();
        // Without a "speed", the particles don't get any velocity of their own.
        for (auto way : { VelocityX, VelocityY })
            birth.affector[way].setValue(0, 0);
        birth.life.setValue(1, 1);
        for (auto* option : { &birth.life, &birth.affector[Rotation], &birth.affector[AngularVelocity] })
            // If all values shared one random number, fast particles would always be large.
            option->sharedRatio = false;
        readOption(fields("life"), birth.life);
        fields.flag("again", birth.loopParticle);
        // The height uses the scale of the width, so the picture keeps its proportions unless
        // "stretch" changes them: 2 makes it twice as tall. "stretch" is known only together with
        // "size".
        if (auto* size = fields("size")) {
            float stretch = 1;
            fields.number("stretch", stretch);
            readOption(size, birth.affector[ScaleX], pixel);
            readOption(size, birth.affector[ScaleY], pixel * stretch);
        }
        readAffector(fields, birth.affector);
        fields.flag("align", birth.affector.alignToDirection);
        readColors(fields("color"), birth.colorA, birth.colorB);

        auto& later = emitter->getParticleAffector();
        // The later colours begin as copies of the colours at birth, so without "to" a particle
        // keeps its colour. That's why the birth colours must be read first.
        later.colorTo = birth.colorA;
        later.colorFrom = birth.colorB;
        readColors(fields("to"), later.colorTo, later.colorFrom);
        readOption(fields("gravity"), later.gravity);
        if (auto* alpha = fields("alpha"))
            later.alphaCurve.curve = curveOf(*alpha);
        if (auto* over = fields("over")) // curves that multiply a particle's size, speed and so on during its life
            readCurves(*over, later.affector);

        if (auto* move = fields("move")) { // the movement of the emitter itself
            // A record of its own, with its own check of names. It accepts just the fields that
            // readAffector() asks for.
            Fields moved(*move);
            readAffector(moved, emitter->getAffector());
            moved.checkNames();
        }
        return emitter;
    }

    static void readAffector(Fields& fields, Q5NAffector& affector)
    {
        readOption(fields("x"), affector[PositionX]);
        readOption(fields("y"), affector[PositionY]);
        readOption(fields("turn"), affector[Rotation]);
        readOption(fields("spin"), affector[AngularVelocity]);
        // Both axes get the same option, so there's no separate speed for each.
        for (auto way : { VelocityX, VelocityY })
            readOption(fields("speed"), affector[way]);
    }

    static void readCurves(const Json& json, Q5NAffector& affector)
    {
        Fields fields(json);
        // The order matters if a record has both "size" and "width": "size" sets both scales, and
        // "width" then replaces the curve of the first. "height" does the same for the second.
        for (auto& [name, options] : std::initializer_list<std::pair<const char*, std::vector<AffectorOption>>> {
                 { "size", { ScaleX, ScaleY } }, { "width", { ScaleX } }, { "height", { ScaleY } },
                 { "speed", { VelocityX, VelocityY } }, { "turn", { Rotation } }, { "spin", { AngularVelocity } },
                 { "x", { PositionX } }, { "y", { PositionY } } })
            if (auto* curve = fields(name))
                for (auto option : options)
                    affector[option].curve = curveOf(*curve);
        fields.checkNames();
    }

    void readColors(const Json* json, Q5NColor& a, Q5NColor& b) const
    {
        if (!json)
            return;
        auto read = [&](const Json& name) -> Q5NColor {
            // The palette doesn't know where a name was written, so its error is raised again with
            // the place in the JSON file.
            try {
                auto tone = m_palette.find(name.text);
                return { float(tone.r), float(tone.g), float(tone.b), float(tone.a) };
            } catch (const std::exception& error) {
                name.fail(error.what());
            }
        };
        // One colour serves as both ends, and a list gives each end its own.
        bool isList = json->kind == Json::List;
        if (isList && json->items.size() != 2)
            json->fail("this should be one colour or two");
        a = read(isList ? json->items[0] : *json);
        b = read(isList ? json->items[1] : *json);
    }

    // "rate" is the number of particles per second. "burst" is the number of particles that appear at once, or a list
    // of such bursts: [[time in seconds, number], ...].
    static void readRate(Fields& fields, Q5NEmitter& emitter)
    {
        // Asked for even if a rate is given, so that its name counts as known. If the record has
        // both, the rate is used.
        auto* burst = fields("burst");
        if (auto* rate = fields("rate")) {
            auto random = std::make_unique<Q5NRandomRate>();
            readOption(rate, random->rate);
            return emitter.setRate(std::move(random));
        }
        std::vector<float> times;
        std::vector<int> counts;
        auto add = [&](float time, const Json& count) {
            times.push_back(time - emitter.startDelay); // subtracted, because the game adds the start delay twice
            counts.push_back(int(Fields::numberOf(count)));
            // The last burst in the list decides the duration: if it comes at 0.4 seconds, the
            // emitter runs for 0.5.
            emitter.duration = time + 0.1f;
        };
        // In a list, each entry gives its time first and its number last. A plain number is one
        // burst at the start, and without any "burst" a single particle appears.
        if (burst && burst->kind == Json::List)
            for (auto& key : burst->items)
                add(Fields::pairOf(key).first, key.items.back());
        else if (burst)
            add(0, *burst);
        else
            add(0, Json { .kind = Json::Number, .number = 1 });
        auto bursts = std::make_unique<Q5NBurstsRate>();
        bursts->setKeyCounts(times, counts);
        emitter.setRate(std::move(bursts));
    }

    static void readShape(Fields& all, Q5NEmitter& emitter)
    {
        auto* json = all("from");
        // Stands for a missing "from", which then means a point with its default spread. It's
        // static because Fields keeps a reference to its record.
        static const Json point { .kind = Json::Record };
        Fields fields(json ? *json : point);
        // The first field that is found decides the shape. The others aren't asked for, so a "box"
        // next to a "radius" is reported as a mistake.
        if (auto* radius = fields("radius")) {
            auto ellipse = std::make_unique<Q5NEllipseShape>();
            std::tie(ellipse->radiusX, ellipse->radiusY) = Fields::pairOf(*radius);
            fields.number("arc", ellipse->arc);
            fields.flag("edge", ellipse->edgeOnly);
            fields.number("spread", ellipse->spread);
            if (auto* way = fields("way")) {
                ellipse->randomAngle = false;
                // Replaces the "spread" that was read above, so with "way" only the arc counts.
                ellipse->spread = ellipse->arc;
                if (wordOf(*way, { "out", "in" }) == 1) { // particles that fly inwards begin on the opposite side
                    ellipse->radiusX *= -1;
                    ellipse->radiusY *= -1;
                }
            }
            emitter.setEmitShape(std::move(ellipse));
        } else if (auto* box = fields("box")) {
            auto rect = std::make_unique<Q5NRectShape>();
            auto [width, height] = Fields::pairOf(*box);
            rect->setWidth(width);
            rect->setHeight(height);
            rect->setRandomDirEnable(false);
            fields.flag("edge", rect->edgeOnly);
            // In the order of the words below, with one bit for each direction: "left" is word 4
            // and gives 0b0100, while "out" sets all four bits.
            constexpr int kWays[] { 0b0000, 0b1111, 0b0010, 0b0001, 0b0100, 0b1000 };
            auto* way = fields("way");
            rect->setOrientation(way ? kWays[wordOf(*way, { "none", "out", "up", "down", "left", "right" })] : 0);
            emitter.setEmitShape(std::move(rect));
        } else {
            auto spot = std::make_unique<Q5NPointShape>();
            fields.number("spread", spot->spread);
            emitter.setEmitShape(std::move(spot));
        }
        fields.checkNames();
    }

    std::unique_ptr<PictureRenderer> readRenderer(Fields& fields, const Json& picture) const
    {
        // A width of 0 means that the plan knows no such picture. This check also keeps a size of
        // 0 out of the divisions that follow.
        auto size = m_plan.pictureSize("particles/" + picture.text);
        if (!size.width)
            picture.fail("no picture 'particles/" + picture.text + "'");
        auto renderer = std::make_unique<PictureRenderer>(picture.text, size);
        fields.number("frames", renderer->frameCount); // the frames are side by side in the picture
        fields.number("frameRate", renderer->frameRate);
        renderer->columns = renderer->frameCount;
        renderer->animationMode = renderer->frameCount > 1;
        // The width of a single frame: a picture that is 256 wide and has 4 frames gives 64. The
        // limit prevents a division by zero if "frames" is 0.
        renderer->regionWidth = size.width / std::max(renderer->frameCount, 1);
        renderer->regionHeight = size.height;
        fields.pair("pivot", renderer->pivotX, renderer->pivotY);
        fields.pair("scroll", renderer->scrollSpeedU, renderer->scrollSpeedV);
        renderer->setBlendMode(BLEND_LIGHT);
        // The position of the word becomes the value of the enum, so the words must stay in the
        // order of BLEND_MODE. Without "blend", the mode set above remains.
        if (auto* blend = fields("blend"))
            renderer->setBlendMode(
                BLEND_MODE(wordOf(*blend, { "normal", "light", "add", "premultiplied", "screen", "multiply" })));
        return renderer;
    }

    Plan& m_plan;
    const Palette& m_palette;
    const Json& m_parts;
    const std::map<std::string, Json>& m_effects;
};

}

void planParticles(Plan& plan)
{
    // Reads the effects before any of them is made, because "then" may name an effect from a file
    // that is read later.
    std::map<std::string, Json> effects;
    for (auto& folder : plan.sources.subfolders("particles"))
        for (auto& entry : std::filesystem::directory_iterator(folder))
            if (auto& path = entry.path(); path.extension() == ".json")
                plan.attempt(
                    [&] { effects.emplace(path.stem(), parseJson(nameOf(plan.sources, path), readFile(path))); });
    if (effects.empty())
        return;
    // Taken out of the map, so that the parts don't become an effect file of their own. Without
    // such a file, an empty record takes their place, and each `like` is reported as unknown.
    auto shared = effects.extract("parts"); // the parts that effects can refer to with `like`
    auto parts = shared ? shared.mapped() : Json { .kind = Json::Record };
    Palette palette(plan);
    EffectMaker maker(plan, palette, parts, effects);
    for (auto& [name, json] : effects)
        plan.attempt([&] {
            // The effect is made while planning, not when the job runs, because its bytes are the
            // job's key. So a change to a colour, a shared part or the size of a picture leads to
            // a new file only if it changes the result. The job itself just returns the finished
            // bytes.
            auto bytes = maker.make(json);
            plan.add({ { "particles/" + name + ".ptx" }, bytes, [bytes] { return std::vector { bytes }; } });
        });
}

}
