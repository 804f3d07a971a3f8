/*
 * Turns JSON text into a tree of Json values that know their file and line, and turns such a tree
 * back into text. RapidJSON's reader calls Builder for each token. Lists and records that are
 * still open wait on a stack, and a finished value moves into the one around it or becomes the
 * root. A syntax error is thrown as a Mistake with its line. Looking up, removing and merging
 * values rely on a rule that Builder sets up: names[i] belongs to items[i] in a record.
 */
#include "tools/packer/json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <cmath>

namespace pack {

namespace {

// The constructor does the whole parsing, and `root` is the result. The handler methods return
// true because false would make the reader stop.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    Builder(const std::string& file, const std::string& text)
        : m_file(file)
        , m_text(text)
        , m_stream(text.c_str())
    {
        rapidjson::Reader reader;
        auto result = reader.Parse<rapidjson::kParseCommentsFlag | rapidjson::kParseFullPrecisionFlag>(m_stream, *this);
        if (result.IsError())
            throw Mistake(placeAt(result.Offset()), rapidjson::GetParseError_En(result.Code()));
    }

    bool Null() { return add({}); }
    bool Bool(bool flag) { return add({ .kind = Json::Flag, .number = double(flag) }); }
    // All numbers become doubles, which hold whole numbers exactly up to 2^53.
    bool Int(int number) { return Double(number); }
    bool Uint(unsigned number) { return Double(number); }
    bool Int64(int64_t number) { return Double(double(number)); }
    bool Uint64(uint64_t number) { return Double(double(number)); }
    bool Double(double number) { return add({ .kind = Json::Number, .number = number }); }
    bool String(const char* text, rapidjson::SizeType length, bool)
    {
        return add({ .kind = Json::Text, .text = { text, length } });
    }
    bool StartObject() { return open(Json::Record); }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool StartArray() { return open(Json::List); }
    bool EndArray(rapidjson::SizeType) { return close(); }
    bool Key(const char* name, rapidjson::SizeType length, bool)
    {
        // The name comes before its value, so until `put` adds the value, the record has one name
        // more than items.
        m_open.back().names.emplace_back(name, length);
        return true;
    }

    Json root;

private:
    // Counts the line breaks before the offset, so the first line is 1. It starts from the
    // beginning for each value, which makes long texts slow.
    Place placeAt(size_t offset) const
    {
        auto end = m_text.begin() + long(std::min(offset, m_text.size()));
        return { m_file, 1 + int(std::count(m_text.begin(), end, '\n')) };
    }
    bool open(Json::Kind kind)
    {
        // The place is taken now, so an error message points to the opening bracket and not to the
        // end.
        m_open.push_back({ .kind = kind, .place = placeAt(m_stream.Tell()) });
        return true;
    }
    bool close()
    {
        auto done = std::move(m_open.back());
        // The finished value must leave the stack before `put`, which adds to whatever is on top.
        m_open.pop_back();
        return put(std::move(done));
    }
    bool add(Json value)
    {
        value.place = placeAt(m_stream.Tell());
        return put(std::move(value));
    }
    bool put(Json value)
    {
        if (m_open.empty())
            root = std::move(value);
        else
            m_open.back().items.push_back(std::move(value));
        return true;
    }

    const std::string& m_file;
    const std::string& m_text;
    rapidjson::StringStream m_stream;
    std::vector<Json> m_open;
};

void writeValue(rapidjson::Writer<rapidjson::StringBuffer>& writer, const Json& json)
{
    switch (json.kind) {
    case Json::Null: writer.Null(); break;
    case Json::Flag: writer.Bool(json.number != 0); break;
    case Json::Number:
        // Whole numbers are written without a fraction: 3 stays 3, where Double would write 3.0.
        // Below 1e15 the conversion is exact.
        if (json.number == std::trunc(json.number) && std::abs(json.number) < 1e15)
            writer.Int64(int64_t(json.number));
        else
            writer.Double(json.number);
        break;
    case Json::Text: writer.String(json.text.data(), rapidjson::SizeType(json.text.size())); break;
    case Json::List:
        writer.StartArray();
        for (auto& item : json.items)
            writeValue(writer, item);
        writer.EndArray();
        break;
    case Json::Record:
        writer.StartObject();
        for (size_t i = 0; i < json.items.size(); ++i) {
            writer.Key(json.names[i].c_str());
            writeValue(writer, json.items[i]);
        }
        writer.EndObject();
        break;
    }
}

}

// Returns null if there's no such name. If a name occurs twice, the first one counts. The pointer
// is valid until the record's items change.
const Json* Json::find(const std::string& name) const
{
    auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? nullptr : &items[size_t(found - names.begin())];
}

Json Json::take(const std::string& name)
{
    auto index = std::find(names.begin(), names.end(), name) - names.begin();
    auto value = std::move(items[size_t(index)]);
    // Both lists lose the same index, so that the remaining names still match their items.
    names.erase(names.begin() + index);
    items.erase(items.begin() + index);
    return value;
}

void Json::set(const std::string& name, Json value)
{
    auto* old = find(name);
    if (!old) {
        names.push_back(name);
        items.push_back(std::move(value));
    } else if (old->kind == Record && value.kind == Record)
        for (size_t i = 0; i < value.items.size(); ++i)
            old->set(value.names[i], std::move(value.items[i]));
    else
        *old = std::move(value);
}

Json parseJson(const std::string& file, const std::string& text)
{
    return std::move(Builder(file, text).root);
}

std::string writeJson(const Json& json)
{
    rapidjson::StringBuffer text;
    rapidjson::Writer writer(text);
    writeValue(writer, json);
    return { text.GetString(), text.GetSize() };
}

}
