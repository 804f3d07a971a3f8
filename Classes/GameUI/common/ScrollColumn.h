#pragma once

namespace engine {
class Node;
class ScrollView;
}

// Fills a scroll view from the top down with things of different heights, replacing its content, and scrolls to the
// top.
//
//     ScrollColumn column(node<ScrollView>("content"));
//     column.add(text, text->getContentSize().height);
//     column.skip(30);
class ScrollColumn {
public:
    explicit ScrollColumn(engine::ScrollView& view);

    void add(engine::Node* node, float height, float x = 0); // placed where the column has ended so far
    void skip(float height);
    float height() const { return m_height; }

private:
    engine::ScrollView& m_view;
    engine::Node* m_column;
    float m_height = 0;
};
