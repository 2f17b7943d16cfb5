#pragma once

namespace Lib::Engine
{

class ContentInspection;

// Each animator and director has the nodes and members that its clips and masks name.
void CheckAnimations(ContentInspection& content);

}
