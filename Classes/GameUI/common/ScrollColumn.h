#pragma once

namespace engine {
class Node;
class ScrollView;
}

// Replaces the content of a scroll view with nodes of different heights, from top to bottom, and scrolls to the top.
//
//     ScrollColumn column(node<ScrollView>("content"));
//     column.add(text, text->getContentSize().height);
//     column.skip(30);
class ScrollColumn {
public:
    explicit ScrollColumn(engine::ScrollView& view);

    void add(engine::Node* node, float height, float x = 0); // adds the node below all earlier ones
    void skip(float height);
    float height() const { return m_height; }

private:
    engine::ScrollView& m_view;
    engine::Node* m_column;
    float m_height = 0;
};
