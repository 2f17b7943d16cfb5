#include "tests/programs/match/reporter.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/actors/actor_config.h"
#include "config/abilities/ability_config.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/format.h"
#include "net/battle/protocol/events/base_event.h"
#include "net/battle/protocol/events/notification_events.h"

#include <fmt/format.h>

#include <cstdio>

namespace Mechanic::Battle::Staged
{

using namespace Api::Protocol::Message::Events;
using Impl::Server::ActorInfo;
using Lib::Engine::Format;

std::string MinutesOf(double seconds) { return Format("{0}:{1:00}", int(seconds) / 60, int(seconds) % 60); }

static std::string NameOf(const ActorInfo& actor)
{
    if (actor.ActorType.empty())
        return "nobody";
    // the ends of ids tell the humans apart
    constexpr std::size_t Digits = 2;
    auto id = actor.ActorType == "player" ? actor.ActorId.size() - Digits : actor.ActorId.find('_') + 1;
    return actor.ActorType + " " + actor.ActorId.substr(id);
}

static std::string NameOf(Reporter::LootId loot) { return loot.Resource()->ItemConfig->Name(); }

void Reporter::Print(std::string_view channel, const std::string& text) const
{
    if (_isPrinting)
        std::puts(fmt::format("{:>5}  {:<9}  {}", MinutesOf(Now), channel, text).c_str());
}

void Reporter::Hear(const INotificationEvent& notice) const
{
    if (auto* kill = dynamic_cast<const KillEvent*>(&notice))
    {
        auto* monster = kill->KillerActorId.Resource();
        auto* ability = kill->AbilityId.Resource();
        auto killer = monster                ? monster->Name()
                      : kill->KillerIdentity ? Format("fighter {0}", kill->KillerIdentity)
                                             : "the zone";
        Print("notice", Format("{0} kills fighter {1}{2}", killer, kill->VictimIdentity,
                               ability ? " with " + ability->Name() : ""));
    }
    else if (auto* monsters = dynamic_cast<const MonsterSpawnEvent*>(&notice))
        Print("notice", Format("announced: {0} of {1}", monsters->MonsterCount, monsters->MonsterName));
    else if (auto* text = dynamic_cast<const TextNotificationEvent*>(&notice))
        Print("notice", "announced: " + text->MessageKey);
    else if (auto* item = dynamic_cast<const ItemDiffEvent*>(&notice))
        Print("notice", Format("{0} changes {1} stats", NameOf(item->LootId), item->Diff->size()));
}

void Reporter::PrintFall(std::string_view fall, Vector2 position, const ActorInfo& actor, std::span<const LootId> loot,
                         const ActorInfo& killer) const
{
    std::string dropped;
    for (auto item : loot)
        dropped += (dropped.empty() ? ", has dropped " : ", ") + NameOf(item);
    Print("telemetry", fmt::format("{} {} at {:.0f},{:.0f} by {}{}", NameOf(actor), fall, position.x, position.y,
                                   NameOf(killer), dropped));
}

void Reporter::ActorDied(Vector2 position, const ActorInfo& actor, std::span<const LootId> loot,
                         const ActorInfo& killer, const EffectConfig*, bool, std::string_view)
{
    PrintFall("dies", position, actor, loot, killer);
}

void Reporter::ActorKnockedDown(Vector2 position, const ActorInfo& actor, std::span<const LootId> loot,
                                const ActorInfo& killer, const EffectConfig*, bool, std::string_view)
{
    ++KnockDowns;
    PrintFall("is knocked down", position, actor, loot, killer);
}

void Reporter::RaiseAttemptFinished(Vector2, const ActorInfo& actor, const ActorInfo& resurrector, bool successful,
                                    float duration)
{
    Raises += successful;
    Print("telemetry", Format("{0} {1} {2} after {3:F1} s", NameOf(resurrector),
                              successful ? "raises" : "fails to raise", NameOf(actor), duration));
}

void Reporter::LootCollected(const ActorInfo& actor, LootId loot, bool, const ActorInfo& origin)
{
    ++ItemsTaken;
    Print("telemetry", Format("{0} takes {1}, dropped by {2}", NameOf(actor), NameOf(loot), NameOf(origin)));
}

void Reporter::ActorInvisibilityEnded(const ActorInfo& actor, float duration, std::string_view hidingPlace,
                                      std::string_view reason)
{
    Print("telemetry", Format("{0} has hidden for {1:F1} s: {2}, {3}", NameOf(actor), duration, hidingPlace, reason));
}

void Reporter::ActorCaptureChanged(Impl::Server::CaptureSubType subType, Impl::Server::CaptureReason, Vector2, float,
                                   const ActorInfo& target, const ActorInfo& source)
{
    static constexpr std::string_view verbs[] = {"captures", "releases", "fails to capture", "contests"};
    Print("telemetry", Format("{0} {1} {2}", NameOf(source), verbs[int(subType)], NameOf(target)));
}

}
