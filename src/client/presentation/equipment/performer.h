#pragma once

#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Views::Equipment::Attachment
{

// Lets a director play a fighter or monster in a film: its members stand for what a battle tells the animator.
class Performer : public Lib::Engine::SceneBehaviour
{
public:
    int Ability = 0; // the id of its animations, without the hundreds
    float Speed = 0;
    bool WindsUp = false;
    bool Strikes = false;
    bool IsHit = false;
    bool IsDead = false;

    static void Describe(Lib::Engine::TypeBuilder<Performer>& type);

private:
    void OnUpdate() override;

    bool _wasHit = false;
};

}
