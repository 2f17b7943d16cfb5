#pragma once

#include "battle/foundation/model/actor_info.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "config/forward.h"

#include <span>
#include <string>
#include <string_view>

namespace Api::Protocol::Message::Events
{
class INotificationEvent;
}

namespace Mechanic::Battle::Staged
{

// Hears what a match tells its players and telemetry. It counts some of it, and prints all if it is to.
class Reporter final : public Impl::Server::NoBattleStatistics
{
public:
    using ActorInfo = Impl::Server::ActorInfo;
    using EffectConfig = Impl::Shared::Configs::EffectConfig;

    explicit Reporter(bool isPrinting) : _isPrinting(isPrinting) {}

    // of the match, in seconds
    double Now = 0;

    int ItemsTaken = 0;
    int KnockDowns = 0;
    int Raises = 0;

    void Hear(const Api::Protocol::Message::Events::INotificationEvent& notice) const;

    void ActorDied(Vector2 position, const ActorInfo& actor, std::span<const LootId> loot, const ActorInfo& killer,
                   const EffectConfig* effect, bool isHidden, std::string_view hidingPlace) override;
    void ActorKnockedDown(Vector2 position, const ActorInfo& actor, std::span<const LootId> loot,
                          const ActorInfo& killer, const EffectConfig* effect, bool isHidden,
                          std::string_view hidingPlace) override;
    void RaiseAttemptFinished(Vector2 position, const ActorInfo& actor, const ActorInfo& resurrector, bool successful,
                              float duration) override;
    void LootCollected(const ActorInfo& actor, LootId loot, bool autoLooted, const ActorInfo& origin) override;
    void ActorInvisibilityEnded(const ActorInfo& actor, float duration, std::string_view hidingPlace,
                                std::string_view reason) override;
    void ActorCaptureChanged(Impl::Server::CaptureSubType subType, Impl::Server::CaptureReason reason, Vector2 position,
                             float duration, const ActorInfo& target, const ActorInfo& source) override;

private:
    void Print(std::string_view channel, const std::string& text) const;
    void PrintFall(std::string_view fall, Vector2 position, const ActorInfo& actor, std::span<const LootId> loot,
                   const ActorInfo& killer) const;

    const bool _isPrinting;
};

// as "2:05"
std::string MinutesOf(double seconds);

}
