#pragma once

#include "config/battle_rules/casting_spoiler.h"
#include "engine/base/color.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class Material;
}

namespace Mechanic::Battle::Impl::Shared::Configs
{
struct CastingSpoilerVisual;
}

// The markings on the ground. Each stands on the node of its renderer and draws with a material of its own.
namespace Mechanic::Battle::Impl::Client
{

class BaseSpoiler : public Lib::Engine::SceneBehaviour
{
public:
    // Its node is on only for a shape of its own kind that has a size.
    void Setup(const Shared::Configs::ICastingSpoiler& shape, const Shared::Configs::CastingSpoilerVisual& visual);

    // from the next setup on
    void SetCanceledColor(bool isCanceled) { _useCanceledColor = isCanceled; }
    // red, whatever the visual's colours; also from the next setup on
    void SetDanger(bool isDanger) { _isDanger = isDanger; }

    static void Describe(Lib::Engine::TypeBuilder<BaseSpoiler>& type);

private:
    void OnCreated() override;

    // false for a shape that it doesn't draw
    virtual bool DoSetup(const Shared::Configs::ICastingSpoiler& shape,
                         const Shared::Configs::CastingSpoilerVisual& visual, Lib::Engine::Material& material) = 0;

    Lib::Engine::Color _canceledSpoilerColor; // all 0: the player config's
    bool _useCanceledColor = false;
    bool _isDanger = false;
};

class CircleSpoiler final : public BaseSpoiler
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CircleSpoiler>& type);

private:
    bool DoSetup(const Shared::Configs::ICastingSpoiler& shape, const Shared::Configs::CastingSpoilerVisual& visual,
                 Lib::Engine::Material& material) override;
};

class SectorSpoiler final : public BaseSpoiler
{
public:
    static void Describe(Lib::Engine::TypeBuilder<SectorSpoiler>& type);

private:
    bool DoSetup(const Shared::Configs::ICastingSpoiler& shape, const Shared::Configs::CastingSpoilerVisual& visual,
                 Lib::Engine::Material& material) override;
};

class BoxSpoiler final : public BaseSpoiler
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BoxSpoiler>& type);

private:
    bool DoSetup(const Shared::Configs::ICastingSpoiler& shape, const Shared::Configs::CastingSpoilerVisual& visual,
                 Lib::Engine::Material& material) override;
};

}
