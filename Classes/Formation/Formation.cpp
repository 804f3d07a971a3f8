/*
 * Computes the places of a formation from an origin and fixed offsets, and hands members over
 * between formations by column. The offsets are kept, so places may be added before or after the
 * origin is set.
 */
#include "Formation/Formation.h"

#include "engine/base/log.h"

#include <algorithm>
#include <utility>

void Formation::SetFormationPosition(float x, float y)
{
    m_origin = { x, y };
    for (auto& place : m_places)
        place.position = m_origin + place.offset * m_scale;
}

void Formation::AddFormationPosition(int number, float dx, float dy)
{
    engine::Point offset { dx, dy };
    m_places.push_back({ uint8_t(number), offset, m_origin + offset * m_scale });
}

void Formation::TransformFromAnotherFormation(Formation* old)
{
    ENGINE_ASSERT(GetMemberCount() >= old->GetMemberCount(), "there are not enough positons for the old formation");
    for (auto& place : m_places)
        place.member = nullptr;
    for (auto& from : old->m_places) {
        // Numbers 2 and 7 are both in column 2. A member whose column doesn't exist here stays in
        // the old formation.
        auto to = std::ranges::find(m_places, from.number % 5, [](auto& place) { return place.number % 5; });
        if (!from.member || to == m_places.end())
            continue;
        to->member = std::exchange(from.member, nullptr);
        to->member->ModifyPosition(to->position.x, to->position.y);
    }
}
