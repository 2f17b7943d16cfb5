#pragma once

namespace Lib::Engine
{

// Lets "fit" and "grow" in a node's rectangle become a ContentSizeFitter and a LayoutElement.
void InstallAuthoredLayout();

}
