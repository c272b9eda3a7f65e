/*
 * Searches a grid for a path in eight directions, after loadMap has set the map. Cells are stored
 * row by row, so cell (x, y) has the index x + y * m_width. findPath takes the first cell of the
 * queue m_open and lets handleSubNode enter or improve its neighbours, until the end cell is taken
 * or the queue is empty.
 */
#include "features/tile_war/AStar.h"

#include <algorithm>
#include <cstdlib>

bool AStar::loadMap(int width, int height, const std::vector<bool>& walkable) {
    const bool fits = width >= 0 && height >= 0 && walkable.size() == size_t(width) * size_t(height);
    // If the size doesn't match, the map is left with 0 by 0 cells.
    m_width = fits ? width : 0;
    m_height = fits ? height : 0;
    m_walkable = walkable;
    return fits;
}

bool AStar::findPath(int startX, int startY, int endX, int endY) {
    m_path.clear();
    if (!hasNode(startX, startY) || !hasNode(endX, endY)) return false;
    m_endX = endX, m_endY = endY;
    m_nodes.assign(m_walkable.size(), {});
    m_open = {startX + startY * m_width};
    while (!m_open.empty()) {
        const int best = m_open.front(), x = best % m_width, y = best / m_width;
        m_open.pop_front();
        m_nodes[size_t(best)].state = Node::Closed;
        if (x == endX && y == endY) {
            for (int cell = best; cell >= 0; cell = m_nodes[size_t(cell)].parent) m_path.push_back(cell);
            std::ranges::reverse(m_path);
            return true;
        }
        // The order of these steps decides which path is found if several are equally good.
        static constexpr int steps[][2] = {{0, -1}, {-1, -1}, {1, -1}, {-1, 0}, {1, 0}, {0, 1}, {-1, 1}, {1, 1}};
        // A diagonal step costs 14, about 10 times the square root of 2. Only its target has to be
        // walkable, so it may pass between two blocked cells.
        for (const auto& [dx, dy] : steps)
            if (hasNode(x + dx, y + dy)) handleSubNode(best, x + dx, y + dy, dx && dy ? 14 : 10);
    }
    return false;
}

void AStar::handleSubNode(int parent, int x, int y, uint32_t stepCost) {
    const int index = x + y * m_width;
    Node& node = m_nodes[size_t(index)];
    const uint32_t g = m_nodes[size_t(parent)].g + stepCost;
    // A cell that was reached before, even a closed one, is taken up again only if the new way to
    // it is cheaper.
    if (!m_walkable[size_t(index)] || (node.state != Node::Unreached && g >= node.g)) return;
    node.g = g;
    node.parent = parent;
    if (node.state == Node::Unreached) {
        node.h = uint32_t(10 * (std::abs(x - m_endX) + std::abs(y - m_endY)));
        // A new cell goes before the first one whose f isn't lower, so among equals the newest
        // comes first.
        const auto isNoBetter = [&](int other) { return m_nodes[size_t(other)].f() >= node.f(); };
        m_open.insert(std::ranges::find_if(m_open, isNoBetter), index);
    } else if (node.state == Node::Closed) {
        m_open.push_back(index);
    }
    node.state = Node::Open;
}
