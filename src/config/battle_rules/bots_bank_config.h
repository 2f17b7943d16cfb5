#pragma once

#include "config/forward.h"
#include "config/game_config/content_attribute.h"
#include "engine/assets/asset.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

struct BotBankElement
{
    float FamePoint = 0;
    Configs::BotGeneratorConfig* BotGeneratorConfig = nullptr;

    double Difference(double points) const;

    static void Describe(Lib::Engine::TypeBuilder<BotBankElement>& type);
};

// Makers of bots by strength.
class BotsBankConfig : public Lib::Engine::Asset
{
public:
    std::vector<BotBankElement> BotBank;

    // how far the points of bots spread around those of the players
    float BotHonorCurveFactor() const { return _botHonorCurveFactor; }
    float BotHonorVariation() const { return _botHonorVariation; }
    const ContentAttribute& Attributes() const { return _contentAttribute; }

    // Any of the nearest ones. An empty bank is an InvalidOperationError.
    const BotBankElement& GetNearestBotGenerator(double targetPoints) const;

    static void Describe(Lib::Engine::TypeBuilder<BotsBankConfig>& type);

private:
    float _botHonorCurveFactor = 2;
    float _botHonorVariation = 0.2f;
    ContentAttribute _contentAttribute;
};

}
