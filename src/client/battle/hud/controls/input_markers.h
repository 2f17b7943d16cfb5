#pragma once

#include "client/battle/hud/hud_names.h"

// What tells the world's systems when to show a group of controls. A marked node has an entity, and is authored active
// so that it gets one. Each node is switched for one reason only.
namespace App::Client::Battle::Views
{

class TagAstralWorldInput final : public SceneBehaviour
{
public:
    SceneNode& GetTarget() const { return Node(); }

    static void Describe(TypeBuilder<TagAstralWorldInput>& type);
};

class TagRealWorldInput final : public SceneBehaviour
{
public:
    SceneNode& GetTarget() const;

    static void Describe(TypeBuilder<TagRealWorldInput>& type);

private:
    Ref<SceneNode> _overridedTarget; // is switched in place of its own node
};

class TagSpectatorInput final : public SceneBehaviour
{
public:
    SceneNode& GetTarget() const { return Node(); }

    static void Describe(TypeBuilder<TagSpectatorInput>& type);
};

class TagHiddenDuringSpectatorInput final : public SceneBehaviour
{
public:
    SceneNode& GetTarget() const { return Node(); }

    static void Describe(TypeBuilder<TagHiddenDuringSpectatorInput>& type);
};

// Controls that go when the player dies.
class CharacterControlView final : public SceneBehaviour
{
public:
    bool AnimationStarted = false;

    bool KeepShownIfTeammatesAlive() const { return _keepShownIfTeammatesAlive; }
    void HideAnimated();

    static void Describe(TypeBuilder<CharacterControlView>& type);

private:
    bool _keepShownIfTeammatesAlive = false;
    Ref<AnimatedShowing> AnimatedElement;
};

}
