#pragma once

#include "engine/base/geometry.h"

#include <cstdint>
#include <vector>

// Anything that can stand in a formation.
class FormationMember {
public:
    void ModifyPosition(float x, float y) { m_position = { x, y }; }
    engine::Point position() const { return m_position; }

private:
    engine::Point m_position;
};

// Numbered places around an origin, in five columns: a place's column is its number modulo 5.
// Nothing in the game uses it.
class Formation {
public:
    explicit Formation(int capacity) { m_places.reserve(capacity); }

    void SetFormationPosition(float x, float y); // moves the places, not the members
    void AddFormationPosition(int number, float dx, float dy);
    int GetMemberCount() const { return int(m_places.size()); } // the number of places
    void setMember(int index, FormationMember* member) { m_places[index].member = member; }
    FormationMember* member(int index) const { return m_places[index].member; } // null: empty

    // Moves each member of another formation to the first place of the same column here.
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
