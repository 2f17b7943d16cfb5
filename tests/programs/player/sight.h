#pragma once

#include "engine/scene/scene_node.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace Walks
{

using Lib::Engine::SceneNode;

// How much a player has of a node, counting all below it.
enum class Presence
{
    None,    // off, faded out, or behind something opaque that fills the screen
    Clipped, // outside its mask or the screen
    Veiled,  // behind something that takes all hits, as a window's veil
    InFront
};

// What is on the canvases at one moment. It holds until the next frame.
class Sight
{
public:
    Sight();

    Presence Of(const SceneNode& node) const;

    // All that have any: parents before their children, else in the order of drawing.
    const std::vector<SceneNode*>& Nodes() const { return _nodes; }

    // As a player reads the node's label: without tags and sprites, on one line. Empty without a label.
    std::string TextOn(const SceneNode& node) const;

    // Those of all visible labels on it and below, with blanks between them.
    std::string TextIn(const SceneNode& node) const;

    // A line for each visible node: its name, its rectangle in units, its text.
    std::string Tree() const;

private:
    void Add(SceneNode& node, Presence presence);
    void AddToTree(const SceneNode& node, int depth, std::string& tree) const;

    std::unordered_map<const SceneNode*, Presence> _presences;
    std::vector<SceneNode*> _nodes;
};

// One line with single blanks, and without what has no letter of its own.
std::string PlainText(std::string_view text);

// also when it is that node
bool IsWithin(const SceneNode& node, const SceneNode& outer);

}
