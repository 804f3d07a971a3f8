#pragma once

#include "engine/base/geometry.h"

#include <cstdint>
#include <vector>

// Base of everything that can stand in a Formation.
class FormationMember {
public:
    void ModifyPosition(float x, float y) { m_position = { x, y }; }
    engine::Point position() const { return m_position; }

private:
    engine::Point m_position;
};

// Places around an origin. They form five columns: a place is in column `number` modulo 5.
class Formation {
public:
    explicit Formation(int capacity) { m_places.reserve(capacity); }

    void SetFormationPosition(float x, float y); // moves the origin and the places, but not the members
    void AddFormationPosition(int number, float dx, float dy);
    int GetMemberCount() const { return int(m_places.size()); } // the number of places, including empty ones
    void setMember(int index, FormationMember* member) { m_places[index].member = member; }
    FormationMember* member(int index) const { return m_places[index].member; } // null if the place is empty

    // Moves the members of another formation into this one. Each member keeps its column and gets the first place
    // there. If a column had several members, only the last one is kept.
    void TransformFromAnotherFormation(Formation* old);

private:
    struct Place {
        uint8_t number;
        engine::Point offset, position;
        FormationMember* member = nullptr;
    };

    std::vector<Place> m_places;
    engine::Point m_origin;
    float m_scale = 1;
};
