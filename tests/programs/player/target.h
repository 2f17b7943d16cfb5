#pragma once

#include "engine/base/vectors.h"
#include "tests/programs/player/sight.h"
#include "tests/programs/player/words.h"

#include <memory>

namespace Walks
{

using Lib::Engine::Vector2;

// What a label shall read: "Level *" or {{message.popup.cancel}}. A key's parameters may have any value.
class TextPattern
{
public:
    static bool IsNextIn(const Words& words);
    static TextPattern Read(Words& words);

    // In the language of this moment.
    std::string Resolved() const;

    // Also in capitals, as some styles set it.
    static bool Fits(const std::string& text, const std::string& resolved);

private:
    std::string _written;
    bool _isKey = false;
};

// What a line of a walk points at:
//
//   "Battle"   {{message.popup.cancel}}   Header/Back   Tile[2]   "Buy" in Tile[2]   at 0.5 0.5   at 1 0.5 in Slider
//
// Where some stand behind a veil and some before it, only the latter count. An index counts from 0: in a list in the
// order of reading, elsewhere in that of drawing.
class Target
{
public:
    static Target Read(Words& words);

    // All that it may mean. A place on the screen means the topmost node that takes a hit there.
    std::vector<SceneNode*> Find(const Sight& sight, Presence least = Presence::Veiled) const;

    // The node if there is exactly one. Otherwise none, and the reason.
    SceneNode* FindOnly(const Sight& sight, std::string& obstacle, Presence least = Presence::Veiled) const;

    // Fails unless there is exactly one.
    SceneNode& Only(const Sight& sight = {}) const;

    // Its centre or its place, in pixels. Otherwise none, and the reason.
    std::optional<Vector2> Point(const Sight& sight, std::string& obstacle) const;

    bool IsPlace() const { return _place.has_value(); }

    // what follows its "in"
    const Target* Scope() const { return _scope.get(); }

private:
    struct PathStep
    {
        std::string Name;
        std::optional<std::size_t> Index;
    };

    static PathStep ReadStep(std::string_view written);

    std::vector<SceneNode*> FindByText(const Sight& sight, Presence least) const;
    std::vector<SceneNode*> FindByPath(const Sight& sight, Presence least) const;
    std::vector<SceneNode*> Candidates(const Sight& sight, Presence least) const;

    std::optional<Vector2> _place; // parts of width and height, from the bottom left
    std::optional<TextPattern> _text;
    std::optional<std::size_t> _textIndex;
    std::vector<PathStep> _path;
    std::shared_ptr<const Target> _scope;
};

}
