#pragma once

#include "engine/draw/sprite.h"

namespace engine {

// Shows a percentage of a sprite, as a bar or a sector. Midpoint (0, 0.5) with change rate (1, 0) fills a bar from the
// left.
class ProgressTimer : public Node {
public:
    enum Type { Radial = 0, Bar = 1 };

    static ProgressTimer* create(Sprite* sprite);
    bool init(Sprite* sprite);

    virtual void setPercentage(float percentage); // clamped to 0..100
    float getPercentage() const { return m_percentage; }
    void setType(Type type) { m_type = type; }
    Type getType() const { return m_type; }
    void setMidpoint(Point midpoint) { m_midpoint = midpoint; }
    Point getMidpoint() const { return m_midpoint; }
    void setBarChangeRate(Point rate) { m_changeRate = rate; }
    Point getBarChangeRate() const { return m_changeRate; }
    void setReverse(bool reverse) { m_reverse = reverse; }
    void setSprite(Sprite* sprite);
    Sprite* getSprite() const { return m_sprite; }
    void setColor(Color color) override;
    void setOpacity(int opacity) override;
    void draw() override;

private:
    static constexpr int kSectors = 5;
    Quad barPart(const Quad& whole) const;
    int sweep(const Quad& whole, Quad* sectors) const; // returns the number of quads

    Ref<Sprite> m_sprite;
    Point m_midpoint { 0.5f, 0.5f };
    Point m_changeRate { 1, 1 };
    float m_percentage = 0;
    Type m_type = Radial;
    bool m_reverse = false;
};

}
