#pragma once

#include <string_view>
#include <vector>

namespace Lib::Engine
{

struct ClassInfo;

}

namespace Mechanic::Battle::Impl::Shared::Graph
{

struct NodeMenuItem
{
    const Lib::Engine::ClassInfo* Node;
    // "Math/Add": menus within menus
    std::string_view MenuTitle;
};

// What authors choose nodes from.
std::vector<NodeMenuItem> NodeMenu();

// Empty for a class that isn't on the menu.
std::string_view MenuTitleOf(const Lib::Engine::ClassInfo& node);

}
