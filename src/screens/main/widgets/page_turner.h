#pragma once

#include "screens/names.h"

namespace App::Client::Meta::Views
{

class ScrollSnapRect;

// Turns the pager on its node to the next page every few seconds, and from the last one to the first. While the player
// drags it waits, and counts anew after that.
class PageTurner final : public SceneBehaviour
{
public:
    // for a pager with new pages
    void Restart() { _passed = 0; }

    static void Describe(TypeBuilder<PageTurner>& type);

private:
    void OnEnabled() override { Restart(); }
    void OnUpdate() override;

    float _switchInterval = 5; // seconds

    Ref<ScrollSnapRect> _pager;
    double _passed = 0;
};

}
