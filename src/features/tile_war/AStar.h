// Finds a path over a grid, in eight directions. The path isn't always the cheapest, and may pass diagonally between
// two blocked cells.
#pragma once
#include <cstdint>
#include <list>
#include <vector>

class AStar {
public:
    // `walkable` has a flag for each cell, row by row. If it has the wrong size, this returns false, and no search
    // succeeds.
    bool loadMap(int width, int height, const std::vector<bool>& walkable);
    bool findPath(int startX, int startY, int endX, int endY);
    // Returns the path that the last search has found, from the start to the goal. Each cell is x + y * width.
    const std::vector<int>& getPath() const { return m_path; }

private:
    struct Node {
        enum { Unreached, Open, Closed } state = Unreached;
        uint32_t g = 0, h = 0;  // the cost so far, and the estimated cost to the goal
        int parent = -1;
        uint32_t f() const { return g + h; }
    };
    bool hasNode(int x, int y) const { return x >= 0 && y >= 0 && x < m_width && y < m_height; }
    void handleSubNode(int parent, int x, int y, uint32_t stepCost);

    int m_width = 0, m_height = 0, m_endX = 0, m_endY = 0;
    std::vector<bool> m_walkable;
    std::vector<Node> m_nodes;
    std::list<int> m_open;
    std::vector<int> m_path;
};
