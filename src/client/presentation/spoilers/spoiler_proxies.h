#pragma once

#include "battle/foundation/battle_types.h"
#include "client/presentation/spoilers/spoiler_shapes.h"
#include "config/forward.h"

namespace Lib::Engine
{
class Renderer;
class Transform;
class TypeTable;
}

namespace Mechanic::Battle::Impl::Client
{

// Shows where an ability will hit, with the one of its three markings that fits the shape.
class ASpoilerProxy : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<CircleSpoiler> Circle;
    Lib::Engine::Ref<SectorSpoiler> Sector;
    Lib::Engine::Ref<BoxSpoiler> Box;
    Shared::Configs::ICastingSpoiler CastingSpoiler; // to be written before each Init

    void Hide();

    static void Describe(Lib::Engine::TypeBuilder<ASpoilerProxy>& type);

protected:
    void Show(const Shared::Configs::AbilityConfig& ability);
};

// The warning of a cast that the server tells of.
class SpoilerProxy final : public ASpoilerProxy
{
public:
    const Shared::Configs::AbilityConfig* Ability = nullptr; // of the last Init

    // It is a danger unless the caster is of the player's team.
    void Init(const Shared::Configs::AbilityConfig& ability, bool isDanger);

    static void Describe(Lib::Engine::TypeBuilder<SpoilerProxy>& type);
};

// The player's own aim. For abilities with a chosen point it also shows how far that may lie.
class TargetingSpoilerProxy final : public ASpoilerProxy
{
public:
    Lib::Engine::Ref<Lib::Engine::Renderer> RangeCircle;

    // `joystick` has length 1 at the rim; y is up the screen.
    void Init(const Shared::Configs::AbilityConfig& ability, const Lib::Engine::Transform& player, Vector2 joystick);
    void SetCanceledColor(bool isCanceled);

    static void Describe(Lib::Engine::TypeBuilder<TargetingSpoilerProxy>& type);

private:
    void ShowRange(float reach);
};

void RegisterSpoilerTypes(Lib::Engine::TypeTable& types);

}
