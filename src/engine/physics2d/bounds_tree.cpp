/*
 * Adds and removes leaves of the bounds tree and keeps it balanced. Insert picks a sibling and
 * puts a new parent over both; Remove lets the sibling take the parent's place. Both then have
 * Repair walk up to the root, which turns nodes where needed and renews what they know of their
 * children. Nodes refer to each other by index into one vector, so a leaf's number holds until it
 * is removed.
 */
#include "engine/physics2d/bounds_tree.h"

#include <algorithm>
#include <limits>

namespace Lib::Engine
{

namespace
{

// how far a collider may move before its leaf must follow
constexpr double Slack = 0.1;

// The next float outwards, so that rounding never cuts off a part of the collider.
float RoundedDown(double value) { return std::nextafter(float(value), -std::numeric_limits<float>::infinity()); }
float RoundedUp(double value) { return std::nextafter(float(value), std::numeric_limits<float>::infinity()); }

}

BoundsTree::Bounds BoundsTree::Union(const Bounds& a, const Bounds& b)
{
    return {std::min(a.LowerX, b.LowerX), std::min(a.LowerY, b.LowerY), std::max(a.UpperX, b.UpperX),
            std::max(a.UpperY, b.UpperY)};
}

float BoundsTree::Perimeter(const Bounds& box) { return (box.UpperX - box.LowerX) + (box.UpperY - box.LowerY); }

// Free nodes form a chain through their Parent field, the last one freed in front. The vector may
// move when it grows, so no reference to a node may be held across this call. A reused node still
// has its old content, which the caller must overwrite.
int BoundsTree::TakeNode()
{
    if (_free == None)
    {
        _nodes.emplace_back();
        return int(_nodes.size()) - 1;
    }
    int node = _free;
    _free = _nodes[node].Parent;
    return node;
}

int BoundsTree::Insert(Collider2D& collider, Point2D lower, Point2D upper, std::int32_t layers)
{
    // A collider from 1 to 2 gets a leaf from about 0.9 to 2.1.
    Bounds box{RoundedDown(lower.x - Slack), RoundedDown(lower.y - Slack), RoundedUp(upper.x + Slack),
               RoundedUp(upper.y + Slack)};
    int leaf = TakeNode();
    _nodes[leaf] = {box, layers, None, {None, None}, 0, &collider};
    if (_root == None)
    {
        _root = leaf;
        return leaf;
    }

    int sibling = FindSibling(box);
    int oldParent = _nodes[sibling].Parent;
    int parent = TakeNode();
    // Box, layers and height only hold the place: Repair works them out from the two children. The
    // old parent had to be read before, since the sibling's link is overwritten below.
    _nodes[parent] = {box, layers, oldParent, {sibling, leaf}, 1, nullptr};
    Replace(oldParent, sibling, parent);
    _nodes[sibling].Parent = parent;
    _nodes[leaf].Parent = parent;
    Repair(parent);
    return leaf;
}

void BoundsTree::Remove(int leaf)
{
    int parent = _nodes[leaf].Parent;
    if (parent == None)
    {
        _root = None;
    }
    else
    {
        auto& children = _nodes[parent].Children;
        int sibling = children[0] == leaf ? children[1] : children[0];
        int grandparent = _nodes[parent].Parent;
        Replace(grandparent, parent, sibling);
        _nodes[sibling].Parent = grandparent;
        Repair(grandparent);
        // From here on Parent is a link in the free chain, so the grandparent had to be read
        // first. The leaf goes in last, so an Insert right after gets the same number again.
        _nodes[parent].Parent = _free;
        _free = parent;
    }
    _nodes[leaf].Parent = _free;
    _free = leaf;
}

// A leaf far larger than its collider would be found too often: a shape that shrank gets a new one.
bool BoundsTree::Fits(int leaf, Point2D lower, Point2D upper, std::int32_t layers) const
{
    // A fresh leaf is wider than its collider by about 0.2, and up to 0.4 is accepted. A collider
    // of width 1 has a leaf of 1.2; shrunk to 0.7 it allows less than 1.1, so the leaf must be
    // replaced.
    const Bounds& box = _nodes[leaf].Box;
    return _nodes[leaf].Layers == layers && box.LowerX < lower.x && box.LowerY < lower.y && box.UpperX > upper.x &&
           box.UpperY > upper.y && box.UpperX - box.LowerX < upper.x - lower.x + 4 * Slack &&
           box.UpperY - box.LowerY < upper.y - lower.y + 4 * Slack;
}

// The node that makes the least new border when it shares a parent with the box.
int BoundsTree::FindSibling(const Bounds& box) const
{
    int node = _root;
    while (_nodes[node].Height > 0)
    {
        // Take leaves from 0 to 1 and from 9 to 10, all boxes 1 high. For a box from 20 to 21,
        // joining the node costs 22, the children 33 and 24, so the search stops here. For one
        // from 1 to 2, the node costs 11 and the first child 3, so it goes down.
        float together = Perimeter(Union(_nodes[node].Box, box));
        float growth = together - Perimeter(_nodes[node].Box);
        auto cost = [&](int child) {
            float joined = Perimeter(Union(_nodes[child].Box, box));
            return growth + (_nodes[child].Height > 0 ? joined - Perimeter(_nodes[child].Box) : joined);
        };
        float first = cost(_nodes[node].Children[0]);
        float second = cost(_nodes[node].Children[1]);
        if (together < first && together < second)
            break;
        node = _nodes[node].Children[first < second ? 0 : 1];
    }
    return node;
}

// Changes only the link downwards; the caller sets the new child's Parent.
void BoundsTree::Replace(int parent, int oldChild, int newChild)
{
    if (parent == None)
        _root = newChild;
    else
        _nodes[parent].Children[_nodes[parent].Children[0] == oldChild ? 0 : 1] = newChild;
}

// Needs an inner node whose children are up to date, hence the way from the bottom up.
void BoundsTree::Refit(int node)
{
    Node& self = _nodes[node];
    const Node& first = _nodes[self.Children[0]];
    const Node& second = _nodes[self.Children[1]];
    self.Box = Union(first.Box, second.Box);
    self.Layers = first.Layers | second.Layers;
    self.Height = 1 + std::max(first.Height, second.Height);
}

// Bounds, layers and heights from here up to the root.
void BoundsTree::Repair(int node)
{
    while (node != None)
    {
        node = Balance(node);
        Refit(node);
        node = _nodes[node].Parent;
    }
}

// Lifts the higher child into the node's place when the other one is lower by two. Returns who stands there now.
int BoundsTree::Balance(int node)
{
    auto children = _nodes[node].Children;
    int difference = _nodes[children[1]].Height - _nodes[children[0]].Height;
    if (std::abs(difference) < 2)
        return node;

    int side = difference > 0 ? 1 : 0;
    int higher = children[side];
    int parent = _nodes[node].Parent;
    auto grandchildren = _nodes[higher].Children;
    // The higher grandchild stays up and the other goes down to the node. Children have no order,
    // so either may move. With heights 0 and 2, and grandchildren 1 and 0, the node ends at height
    // 1 beside a grandchild of 1.
    int kept = _nodes[grandchildren[0]].Height > _nodes[grandchildren[1]].Height ? 0 : 1;
    int given = grandchildren[1 - kept];

    Replace(parent, node, higher);
    _nodes[higher].Parent = parent;
    _nodes[higher].Children = {node, grandchildren[kept]};
    _nodes[node].Parent = higher;
    _nodes[node].Children[side] = given;
    _nodes[given].Parent = node;
    // The node now lies below the one returned, where Repair won't come by again. The returned one
    // is left for Repair to refit.
    Refit(node);
    return higher;
}

}
