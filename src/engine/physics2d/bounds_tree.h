#pragma once

#include "engine/physics2d/placed_shape.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <vector>

namespace Lib::Engine
{

class Collider2D;

// Finds the colliders near a place or along a path without looking at all of them.
//
// - A binary tree of bounds: each node encloses its two children and knows all their layers. So giants such as the
//   borders of the map cost a few nodes, and a question about walls skips the fighters.
// - Heights of neighbours differ by at most one, which bounds the stack of a search.
// - Leaves are a little larger than their colliders, so that small moves change nothing. What a search reports must
//   still be measured, and its order means nothing.
class BoundsTree
{
public:
    // returns the leaf
    int Insert(Collider2D& collider, Point2D lower, Point2D upper, std::int32_t layers);
    void Remove(int leaf);

    // Can the leaf stay when its collider now has these bounds?
    bool Fits(int leaf, Point2D lower, Point2D upper, std::int32_t layers) const;

    // Calls visit(collider) for all near the box, until it returns false.
    template <class Visit>
    void VisitBox(Point2D lower, Point2D upper, std::int32_t mask, Visit&& visit) const;

    // Calls visit(collider) for all near the path of a circle, the nearer ones first as far as that is cheap. The
    // visitor returns how much of the path is still of interest; less than 0 ends the search.
    template <class Visit>
    void VisitPath(Point2D from, double radius, Point2D direction, double length, std::int32_t mask,
                   Visit&& visit) const;

private:
    static constexpr int None = -1;

    struct Bounds
    {
        float LowerX, LowerY, UpperX, UpperY;
    };

    struct Node
    {
        Bounds Box;
        std::int32_t Layers;
        int Parent;

        // none in a leaf
        std::array<int, 2> Children;

        // 0 in a leaf
        int Height;
        Collider2D* Collider;
    };

    // enough for more nodes than an int can number
    using Stack = std::array<int, 64>;

    static Bounds Union(const Bounds& a, const Bounds& b);
    static float Perimeter(const Bounds& box);

    int TakeNode();
    int FindSibling(const Bounds& box) const;
    void Replace(int parent, int oldChild, int newChild);
    void Refit(int node);
    void Repair(int node);
    int Balance(int node);

    std::vector<Node> _nodes;
    int _root = None;
    int _free = None;
};

template <class Visit>
void BoundsTree::VisitBox(Point2D lower, Point2D upper, std::int32_t mask, Visit&& visit) const
{
    if (_root == None)
        return;

    Stack stack;
    int count = 0;
    stack[count++] = _root;
    while (count > 0)
    {
        const Node& node = _nodes[stack[--count]];
        if ((node.Layers & mask) == 0 || node.Box.LowerX > upper.x || node.Box.UpperX < lower.x ||
            node.Box.LowerY > upper.y || node.Box.UpperY < lower.y)
            continue;

        if (node.Height > 0)
        {
            stack[count++] = node.Children[0];
            stack[count++] = node.Children[1];
        }
        else if (!visit(*node.Collider))
            return;
    }
}

template <class Visit>
void BoundsTree::VisitPath(Point2D from, double radius, Point2D direction, double length, std::int32_t mask,
                           Visit&& visit) const
{
    if (_root == None)
        return;

    Stack stack;
    int count = 0;
    stack[count++] = _root;
    while (count > 0)
    {
        const Node& node = _nodes[stack[--count]];
        if ((node.Layers & mask) == 0)
            continue;

        // twice the distance from the path's middle to the box's, and twice their half sizes
        double sizeX = double(node.Box.UpperX) - node.Box.LowerX + 2 * radius;
        double sizeY = double(node.Box.UpperY) - node.Box.LowerY + 2 * radius;
        double wayX = double(node.Box.UpperX) + node.Box.LowerX - 2 * from.x;
        double wayY = double(node.Box.UpperY) + node.Box.LowerY - 2 * from.y;
        double reachX = direction.x * length, reachY = direction.y * length;
        if (std::abs(wayX - reachX) > sizeX + std::abs(reachX) || std::abs(wayY - reachY) > sizeY + std::abs(reachY) ||
            std::abs(direction.x * wayY - direction.y * wayX) >
                std::abs(direction.x) * sizeY + std::abs(direction.y) * sizeX)
            continue;

        if (node.Height > 0)
        {
            const Bounds& a = _nodes[node.Children[0]].Box;
            const Bounds& b = _nodes[node.Children[1]].Box;
            double ahead = direction.x * (double(b.LowerX) + b.UpperX - a.LowerX - a.UpperX) +
                           direction.y * (double(b.LowerY) + b.UpperY - a.LowerY - a.UpperY);
            int nearer = ahead > 0 ? 0 : 1;
            stack[count++] = node.Children[1 - nearer];
            stack[count++] = node.Children[nearer];
            continue;
        }

        length = visit(*node.Collider);
        if (length < 0)
            return;
    }
}

}
