/*
 * Decodes the bytes of an effect file into a tree of nodes. Reader is the codec for the records'
 * `fields` functions: they pass their members to its call operator, which picks a `read` overload
 * by type, and nested records call `fields` again. So the order of members in `fields` is the
 * order of the bytes. Errors are remembered, and readEffect checks them at the end and drops the
 * whole tree.
 */
#include "ParticleSystem/EffectReader.h"

#include "Base/ZQStream.h"
#include "ParticleSystem/ZQTextureRenderer.h"

#include <algorithm>

using namespace Q5NParticles;

namespace {

class Reader {
public:
    explicit Reader(std::string_view bytes)
        : m_stream(ZQStream::Over(bytes))
    {
    }
    bool hasFailed() const { return m_failed || m_stream.HasFailed(); }

    template <class... Values>
    void operator()(Values&... values)
    {
        (read(values), ...);
    }
    void truncated(auto&... numbers) { ((numbers = Q5Math::Truncate(m_stream.ReadFloat())), ...); }
    // The lists share one count, which comes before the first of them.
    void lists(auto&... lists)
    {
        int count = m_stream.ReadInt();
        (readList(lists, count), ...);
    }

private:
    static constexpr int kDeepest = 32;
    static constexpr size_t kLongestName = 255;
    static constexpr size_t kSmallestNode = 28; // bytes

    void read(int& value) { value = m_stream.ReadInt(); }
    void read(float& value) { value = m_stream.ReadFloat(); }
    void read(bool& value) { value = m_stream.ReadBool(); }
    void read(std::vector<float>& list) { lists(list); }
    template <class Record>
    void read(Record& record)
    {
        record.fields(*this);
    }
    void read(std::unique_ptr<Q5NAbstractShape>& shape) { readKind(shape, ShapeKinds()); }
    void read(std::unique_ptr<Q5NRateInterface>& rate) { readKind(rate, RateKinds()); }

    template <class Number>
    void readList(std::vector<Number>& list, int count)
    {
        static_assert(sizeof(Number) == 4);
        if (count <= 0)
            return;
        // The list's size follows from the bytes received, not from the count. They're copied
        // unchanged, so this needs a little-endian machine.
        auto bytes = m_stream.ReadBytes(size_t(count) * 4);
        list.resize(bytes.size() / 4);
        bytes.copy(reinterpret_cast<char*>(list.data()), bytes.size());
    }

    template <class Base, class... All>
    void readKind(std::unique_ptr<Base>& object, Kinds<All...>)
    {
        // The number is an index into Kinds: for ShapeKinds, 2 makes a Q5NRectShape. A number
        // outside the list leaves the pointer null.
        int kind = m_stream.ReadInt(), i = 0;
        auto make = [&]<class Kind>(std::unique_ptr<Kind> made) {
            read(*made);
            object = std::move(made);
        };
        ((i++ == kind ? make(std::make_unique<All>()) : void()), ...);
    }

    void read(std::unique_ptr<Q5NAbstractRenderer>& renderer)
    {
        if (m_stream.ReadInt() != 0)
            return;
        auto made = std::make_unique<ZQTextureRenderer>();
        auto length = size_t(std::max(m_stream.ReadInt(), 0));
        m_failed |= length > kLongestName;
        auto name = m_stream.ReadBytes(length);
        if (!name.empty() && !m_failed)
            made->setTexture(std::string(name.substr(0, name.find('\0'))));
        read(*made);
        made->Initialize();
        renderer = std::move(made);
    }

    void read(std::unique_ptr<Q5NEmitter>& emitter)
    {
        if (m_stream.ReadInt() != 1)
            return;
        emitter = std::make_unique<Q5NEmitter>();
        read(*emitter);
    }

    void read(std::vector<EffectNode>& children)
    {
        int count = std::max(m_stream.ReadInt(), 0);
        // A node takes at least 28 bytes: five floats, the emitter's number and the count of
        // children. So with 100 bytes left, a count above 3 is an error, found before a child is
        // created. The root's list has depth 1, which allows 32 levels of nodes.
        m_failed |= size_t(count) > m_stream.Remaining() / kSmallestNode || ++m_depth > kDeepest;
        for (; count > 0 && !hasFailed(); --count)
            read(children.emplace_back());
        --m_depth;
    }

    ZQStream m_stream;
    int m_depth = 0;
    bool m_failed = false;
};

}

std::optional<EffectNode> readEffect(std::string_view bytes)
{
    Reader reader(bytes);
    EffectNode root;
    reader(root);
    if (reader.hasFailed())
        return std::nullopt;
    return root;
}
