/*
 * Converts the "timelines" of a parsed scene file into the tracks and keys that a Timelines object
 * plays. `read` registers the names, then goes through the timelines; readTracks finds the nodes
 * by name, and readTrack fills the list of keys for the current timeline. `track` keeps one Track
 * for a node and property, with a list for each timeline, so a timeline's index must mean the same
 * in m_timelines and in Track::keys.
 */
#include "engine/scene/timeline_reader.h"

#include "engine/base/log.h"
#include "engine/file/json.h"
#include "engine/scene/node_loader.h"

#include <algorithm>

namespace engine {

// How many lists of keys a file may contain. Each track has one list for every timeline.
static constexpr size_t kMostLists = 100000;

Timelines* TimelineReader::read(Node* root, const rapidjson::Value& file)
{
    m_timelines = make<Timelines>(root, m_path);
    FlawScope scope(m_path);
    auto* timelines = jsonMember(file, "timelines");
    if (!timelines || !timelines->IsObject())
        return m_timelines;

    // All names are registered first, since `next` may name a later timeline, and `track` needs
    // the final count for its lists.
    auto& all = m_timelines->m_timelines;
    for (auto& member : timelines->GetObject())
        all.push_back({ member.name.GetString() });
    size_t index = 0;
    for (auto& member : timelines->GetObject()) {
        // Tracks come before the length, because they raise it to their last key, and a length in
        // the file then replaces that. With a last key at 2 and "length": 1, the timeline lasts 1
        // second.
        if (auto* tracks = jsonMember(member.value, "tracks"); tracks && tracks->IsObject())
            readTracks(*tracks, index);
        auto& timeline = all[index++];
        double length = 0;
        if (auto* value = jsonMember(member.value, "length"); value && jsonNumbers(*value, { &length, 1 }))
            timeline.length = float(std::max(length, 0.0));
        if (auto next = jsonText(member.value, "next"); !next.empty()) {
            timeline.next = m_timelines->number(next);
            if (timeline.next < 0)
                flaw("%s: timeline %s is followed by %s, which doesn't exist", m_path, timeline.name, next);
        }
    }
    return m_timelines;
}

void TimelineReader::readTracks(const rapidjson::Value& tracks, size_t timeline)
{
    for (auto& entry : tracks.GetObject()) {
        auto named = std::find_if(
            m_named.rbegin(), m_named.rend(), [&](auto& node) { return node->getName() == entry.name.GetString(); });
        if (named == m_named.rend() || !entry.value.IsObject()) {
            flaw("%s: there is no node %s to animate", m_path, entry.name.GetString());
            continue;
        }
        for (auto& property : entry.value.GetObject())
            readTrack(*named, property.name.GetString(), property.value, timeline);
    }
}

void TimelineReader::readTrack(Node* node, const char* property, const rapidjson::Value& keys, size_t timeline)
{
    // The pointer is good only until the next call, since adding a track to the vector may move
    // the others.
    auto* found = track(node, property);
    if (!found || !keys.IsArray()) {
        flaw("%s: %s of %s can't be animated", m_path, property, node->getName());
        return;
    }
    auto& list = found->keys[timeline];
    for (auto& item : keys.GetArray()) {
        double time = 0, numbers[3] {};
        if (!item.IsArray() || item.Size() != 2 || !jsonNumbers(item[0], { &time, 1 })) {
            flaw("%s: a key of %s isn't [time, value]", m_path, node->getName());
            continue;
        }
        Timelines::Key key;
        key.time = float(time);
        // The call of jsonNumbers must stay the first operand, as it also fills in the numbers for
        // the other properties. A single number for a scale is used twice: 0.5 becomes 0.5, 0.5.
        if (item[1].IsString())
            key.value.frame = FrameCache::find(bundlePath(item[1].GetString()));
        else if (jsonNumbers(item[1], numbers) == 1 && found->property == Timelines::Property::Scale)
            numbers[1] = numbers[0];
        std::ranges::transform(numbers, key.value.numbers.begin(), [](double n) { return float(n); });
        list.push_back(std::move(key));
    }
    // Timelines::show relies on this order for its binary search. Keys with equal times stay in
    // file order: with [1, 0] and [1, 5], the value jumps to 5 at time 1.
    std::ranges::stable_sort(list, {}, &Timelines::Key::time);
    auto& length = m_timelines->m_timelines[timeline].length;
    if (!list.empty())
        length = std::max(length, list.back().time);
}

Timelines::Track* TimelineReader::track(Node* node, const char* property)
{
    using enum Timelines::Property;
    static constexpr std::pair<std::string_view, Timelines::Property> kProperties[] = { { "position", Position },
        { "scale", Scale }, { "rotation", Rotation }, { "opacity", Opacity }, { "color", Color },
        { "visible", Visible }, { "frame", Frame } };
    auto known = std::ranges::find(kProperties, property, [](auto& entry) { return entry.first; });
    if (known == std::end(kProperties))
        return nullptr;
    auto& tracks = m_timelines->m_tracks;
    auto found = std::ranges::find_if(
        tracks, [&](auto& track) { return track.node.get() == node && track.property == known->second; });
    if (found != tracks.end())
        return &*found;
    // With 1000 timelines, the 101st track is still added, and the 102nd is refused.
    if (tracks.size() * m_timelines->m_timelines.size() > kMostLists)
        return nullptr;
    auto& added = tracks.emplace_back();
    added.node = node;
    added.property = known->second;
    // None of this file's timelines has run yet, so this is the value to return to when a timeline
    // has no keys for the property.
    added.fromFile = Timelines::read(node, known->second);
    added.keys.resize(m_timelines->m_timelines.size());
    return &added;
}

}
